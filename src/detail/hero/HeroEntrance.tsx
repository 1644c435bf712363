import type { PropsWithChildren } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';

import { STAGGER } from '@/ui/motion';
import { useEntranceMotion } from '@/ui/useStaggerEntrance';

type Props = PropsWithChildren<{
  /** The parts of the head enter one after the other. */
  order: number;
  duration?: number;
  style?: StyleProp<ViewStyle>;
}>;

/** Lets a part of the head fade in and rise a little when the page opens. */
export function HeroEntrance({ order, duration, style, children }: Props) {
  const { opacity, translateY } = useEntranceMotion(STAGGER.delay(order), duration);
  const entrance = useAnimatedStyle(() => ({
    opacity: opacity.get(),
    transform: [{ translateY: translateY.get() }],
  }));
  return <Animated.View style={[style, entrance]}>{children}</Animated.View>;
}
