import { useEffect } from 'react';
import { StyleSheet } from 'react-native';
import Animated, {
  Extrapolation,
  interpolate,
  type SharedValue,
  useAnimatedStyle,
  useSharedValue,
  withTiming,
} from 'react-native-reanimated';

import { FrameImage } from '@/ui/pictures/FrameImage';

import { DURATION, EASING, PARALLAX } from './motion';
import { useReduceMotion } from './useReduceMotion';

type Props = {
  source: string | null;
  /** How far the page is scrolled; without it there is no parallax. */
  scrollY?: SharedValue<number> | null;
  /** Of the header: pulling the page down this far gives the full zoom. */
  height: number;
  minHeight?: number;
};

/** A header's picture, which scrolls more slowly than the page. */
export function ParallaxPicture({ source, scrollY, height, minHeight = 0 }: Props) {
  const reduced = useReduceMotion();
  const parallax = useAnimatedStyle(() => {
    if (!scrollY || reduced) return { transform: [{ translateY: 0 }, { scale: 1 }] };
    const offset = scrollY.get();
    const scales = [PARALLAX.overscrollScale, 1];
    return {
      transform: [
        { translateY: Math.max(0, offset) * PARALLAX.rate },
        { scale: interpolate(offset, [-Math.max(1, height), 0], scales, Extrapolation.CLAMP) },
      ],
    };
  });

  // A picture that is known from the start emerges from the dark; one that comes later fades in.
  const veil = useSharedValue(source ? 1 : 0);
  useEffect(() => {
    veil.set(withTiming(0, { duration: DURATION.slow, easing: EASING.enter }));
  }, [veil]);
  const emerging = useAnimatedStyle(() => ({ opacity: veil.get() }));

  if (!source) return null;
  return (
    <Animated.View
      renderToHardwareTextureAndroid
      style={[styles.picture, { height: Math.max(minHeight, height) }, parallax]}
    >
      <FrameImage source={source} />
      <Animated.View style={[styles.veil, emerging]} />
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  picture: { position: 'absolute', top: 0, left: 0, right: 0 },
  veil: { ...StyleSheet.absoluteFill, backgroundColor: 'rgba(0,0,0,0.45)' },
});
