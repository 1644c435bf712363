import type { ComponentProps } from 'react';

import { PressableScale } from '@/ui/controls/PressableScale';

/**
 * A card that takes a tap anywhere but holds buttons of its own. Buttons can't be nested for screen
 * readers and keyboards, so one of those inside must offer the card's action too.
 */
export function PressableCard(props: ComponentProps<typeof PressableScale>) {
  return <PressableScale accessible={false} tabIndex={-1} hitSlop={0} scaleTo={0.98} {...props} />;
}
