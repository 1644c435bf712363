import { LinearGradient } from 'expo-linear-gradient';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { SharedValue } from 'react-native-reanimated';

import { posterUrl } from '@/catalog/images';
import { ParallaxPicture } from '@/ui/motion/ParallaxPicture';
import type { ThemePalette } from '@/ui/theme/theme';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { useStyles } from '@/ui/theme/useStyles';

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
  const [height, setHeight] = useState(MIN_PICTURE_HEIGHT);
  const darkUntil = Math.min(0.9, headHeight / height);

  return (
    <View
      onLayout={({ nativeEvent }) => setHeight(Math.max(1, nativeEvent.layout.height))}
      style={styles.layer}
    >
      <View style={styles.frame}>
        <ParallaxPicture
          source={posterUrl(path, 'w780')}
          scrollY={scrollY}
          height={height}
          minHeight={MIN_PICTURE_HEIGHT}
        />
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
  });
