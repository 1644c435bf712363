import { Image } from 'expo-image';
import { LinearGradient } from 'expo-linear-gradient';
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

import { posterUrl } from '@/catalog/images';
import { DURATION, EASING, PARALLAX } from '@/ui/motion';
import type { ThemePalette } from '@/ui/theme';
import { useTheme } from '@/ui/ThemeProvider';
import { useReduceMotion } from '@/ui/useReduceMotion';
import { useStyles } from '@/ui/useStyles';

type Props = {
  path: string | null;
  /** How far the page is scrolled; without it the picture stands still. */
  scrollY?: SharedValue<number> | null;
  heroHeight: SharedValue<number>;
};

/** How far the picture reaches below the texts that lie on it, to fade into the page. */
const FADE = 64;

/** The backdrop behind the head of a title page; it scrolls more slowly than the page. */
export function HeroBackdrop({ path, scrollY, heroHeight }: Props) {
  const { colors } = useTheme();
  const styles = useStyles(getStyles);
  const reduced = useReduceMotion();
  const source = posterUrl(path, 'w780');

  const parallax = useAnimatedStyle(() => {
    if (!scrollY || reduced) return { transform: [{ translateY: 0 }, { scale: 1 }] };
    const offset = scrollY.get();
    const height = Math.max(1, heroHeight.get());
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
    <Animated.View style={[styles.layer, parallax]}>
      {source && (
        <>
          <Image
            source={source}
            cachePolicy="memory-disk"
            transition={DURATION.base}
            contentFit="cover"
            style={StyleSheet.absoluteFill}
          />
          <Animated.View style={[styles.veil, emerging]} />
        </>
      )}
      <LinearGradient
        colors={['rgba(0,0,0,0.35)', 'rgba(8,8,10,0.5)', SHADE]}
        locations={[0, 0.35, 1]}
        style={styles.shade}
      />
      <LinearGradient colors={[SHADE, colors.bg]} style={styles.fade} />
    </Animated.View>
  );
}

const SHADE = 'rgba(8,8,10,0.86)';

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    layer: {
      ...StyleSheet.absoluteFill,
      bottom: -FADE,
      pointerEvents: 'none',
      backgroundColor: colors.cardAlt,
    },
    veil: { ...StyleSheet.absoluteFill, backgroundColor: 'rgba(0,0,0,0.45)' },
    shade: { ...StyleSheet.absoluteFill, bottom: FADE },
    fade: { position: 'absolute', start: 0, end: 0, bottom: 0, height: FADE },
  });
