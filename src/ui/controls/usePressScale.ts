import { useAnimatedStyle, useSharedValue, withSpring, withTiming } from 'react-native-reanimated';

import { PRESS, SCALE, SPRING, TIMING } from '@/ui/motion/motion';

type Options = {
  scaleTo?: number;
  /** A number is the opacity while pressed. */
  dim?: boolean | number;
  /** The control's own opacity; the dim is relative to it. */
  restOpacity?: number;
};

/** Shrink and dim of a pressed control, for components that handle their touches themselves. */
export function usePressScale({
  scaleTo = SCALE.pressIn,
  dim = true,
  restOpacity = 1,
}: Options = {}) {
  const scale = useSharedValue(1);
  const opacity = useSharedValue(1);

  const animatedStyle = useAnimatedStyle(() => {
    const transform = [{ scale: scale.get() }];
    return dim ? { transform, opacity: opacity.get() * restOpacity } : { transform };
  });
  const onPressIn = () => {
    scale.set(withSpring(scaleTo, SPRING.press));
    if (dim) opacity.set(withTiming(dim === true ? PRESS.dimOpacity : dim, TIMING.exit));
  };
  const onPressOut = () => {
    scale.set(withSpring(1, SPRING.press));
    if (dim) opacity.set(withTiming(1, TIMING.enter));
  };

  return { scale, opacity, animatedStyle, onPressIn, onPressOut };
}
