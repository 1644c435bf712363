import type { ComponentProps } from 'react';

import { PressableScale } from '@/ui/controls/PressableScale';

/** A small target without press animation. */
export function SheetTap(props: ComponentProps<typeof PressableScale>) {
  return <PressableScale scaleTo={1} dim={false} {...props} />;
}
