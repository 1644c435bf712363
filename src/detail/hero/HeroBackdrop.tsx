import { LinearGradient } from 'expo-linear-gradient';
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, {
  Extrapolation,
  interpolate,
  type SharedValue,
  useAnimatedStyle,
  useSharedValue,
  withTiming,
} from 'react-native-reanimated';

import { posterUrl } from '@/catalog/images';
import { FrameImage } from '@/ui/FrameImage';
import { DURATION, EASING, PARALLAX } from '@/ui/motion';
import type { ThemePalette } from '@/ui/theme';
import { useTheme } from '@/ui/ThemeProvider';
import { useReduceMotion } from '@/ui/useReduceMotion';
import { useStyles } from '@/ui/useStyles';

type Props = {
  path: string | null;
  /** How far the page is scrolled; without it there is no parallax. */
  scrollY?: SharedValue<number> | null;
  /** The height of the texts that need a dark background. */
  headHeight: number;
};

/** The hero's height for a series in progress, so the picture keeps its scale as cards appear. */
const MIN_PICTURE_HEIGHT = 620;
const DARKEST = 'rgba(8,8,10,0.86)';
/** In the light theme the backdrop ends behind the middle of the ratings card. */
const OVERLAP = 35;

/** The backdrop behind the hero, fading into the page; the picture scrolls more slowly than the page. */
export function HeroBackdrop({ path, scrollY, headHeight }: Props) {
  const { colors, mode } = useTheme();
  const isDark = mode === 'dark';
  const styles = useStyles(getStyles);
  const reduced = useReduceMotion();
  const source = posterUrl(path, 'w780');
  const [height, setHeight] = useState(MIN_PICTURE_HEIGHT);
  const darkUntil = Math.min(0.9, headHeight / height);

  const parallax = useAnimatedStyle(() => {
    if (!scrollY || reduced) return { transform: [{ translateY: 0 }, { scale: 1 }] };
    const offset = scrollY.get();
    const scales = [PARALLAX.overscrollScale, 1];
    return {
      transform: [
        { translateY: Math.max(0, offset) * PARALLAX.rate },
        { scale: interpolate(offset, [-height, 0], scales, Extrapolation.CLAMP) },
      ],
    };
  });

  // A picture that is known from the start emerges from the dark; one that comes later fades in.
  const veil = useSharedValue(source ? 1 : 0);
  useEffect(() => {
    veil.set(withTiming(0, { duration: DURATION.slow, easing: EASING.enter }));
  }, [veil]);
  const emerging = useAnimatedStyle(() => ({ opacity: veil.get() }));

  return (
    <View
      onLayout={({ nativeEvent }) => setHeight(Math.max(1, nativeEvent.layout.height))}
      style={styles.layer}
    >
      <View style={styles.frame}>
        {source && (
          <Animated.View
            style={[styles.picture, { height: Math.max(MIN_PICTURE_HEIGHT, height) }, parallax]}
          >
            <FrameImage source={source} />
            <Animated.View style={[styles.veil, emerging]} />
          </Animated.View>
        )}
      </View>
      <LinearGradient
        colors={['rgba(0,0,0,0.35)', 'rgba(8,8,10,0.6)', DARKEST, isDark ? colors.bg : DARKEST]}
        locations={[0, 0.32 * darkUntil, darkUntil, 1]}
        style={StyleSheet.absoluteFill}
      />
      {/* A fade from black to a light page would pass through grey, so that page starts at an edge. */}
      {!isDark && <View style={[styles.lightPage, { top: headHeight + OVERLAP }]} />}
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    layer: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
    // Slightly shorter than the gradient over it, or rounding would leave a visible line.
    frame: {
      ...StyleSheet.absoluteFill,
      bottom: 2,
      overflow: 'hidden',
      backgroundColor: colors.cardAlt,
    },
    lightPage: { ...StyleSheet.absoluteFill, backgroundColor: colors.bg },
    picture: { position: 'absolute', top: 0, left: 0, right: 0 },
    veil: { ...StyleSheet.absoluteFill, backgroundColor: 'rgba(0,0,0,0.45)' },
  });
