import type { PropsWithChildren } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

import { STAGGER } from '@/ui/motion';
import { EnteringView } from '@/ui/StaggerItem';

type Props = PropsWithChildren<{
  /** The parts of the head enter one after the other. */
  order: number;
  duration?: number;
  style?: StyleProp<ViewStyle>;
}>;

/** Lets a part of the head fade in and rise a little when the page opens. */
export function HeroEntrance({ order, ...view }: Props) {
  return <EnteringView delay={STAGGER.delay(order)} {...view} />;
}
