/*
 * Holds the scale in a shared value, so the spring plays without rendering the children again.
 */
import { type PropsWithChildren, useEffect } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withSpring } from 'react-native-reanimated';

import { SCALE, SPRING } from './motion';

type Props = PropsWithChildren<{ from?: number; style?: StyleProp<ViewStyle> }>;

/** Springs from a smaller scale to full size when it mounts. */
export function ZoomIn({ from, style, children }: Props) {
  const scale = useSharedValue(from ?? SCALE.popFrom);
  // The shared value keeps its identity, so this runs on mount and a later change of `from` has no
  // effect.
  useEffect(() => scale.set(withSpring(1, SPRING.bounce)), [scale]);
  const zoom = useAnimatedStyle(() => ({ transform: [{ scale: scale.get() }] }));
  return <Animated.View style={[style, zoom]}>{children}</Animated.View>;
}
