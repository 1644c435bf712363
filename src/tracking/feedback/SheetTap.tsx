import type { ComponentProps } from 'react';

import { PressableScale } from '@/ui/PressableScale';

/** A small target that stays as it is under the finger. */
export function SheetTap(props: ComponentProps<typeof PressableScale>) {
  return <PressableScale scaleTo={1} dim={false} {...props} />;
}
