import { type PropsWithChildren, type ReactNode, useEffect, useRef, useState } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import Animated, {
  cancelAnimation,
  useAnimatedStyle,
  useSharedValue,
  withTiming,
} from 'react-native-reanimated';

type Props = PropsWithChildren<{
  loading: boolean;
  skeleton: ReactNode;
  duration?: number;
  style?: StyleProp<ViewStyle>;
}>;

/** Shows a placeholder while loading and the content otherwise; each fades in when it appears. */
export function CrossFade({ loading, skeleton, children, duration = 160, style }: Props) {
  const [showsSkeleton, setShowsSkeleton] = useState(loading);
  const opacity = useSharedValue(1);
  const played = useRef({ loading, duration });

  useEffect(() => {
    if (played.current.loading === loading && played.current.duration === duration) return;
    played.current = { loading, duration };
    // Hide first, then switch, so that the new content never flashes at full opacity.
    opacity.set(0);
    setShowsSkeleton(loading);
    opacity.set(withTiming(1, { duration }));
    return () => {
      cancelAnimation(opacity);
      opacity.set(1);
    };
  }, [loading, duration, opacity]);

  const fade = useAnimatedStyle(() => ({ opacity: opacity.get() }));
  return <Animated.View style={[style, fade]}>{showsSkeleton ? skeleton : children}</Animated.View>;
}
