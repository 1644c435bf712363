/*
 * Draws a cover picture that trails the page's scroll, under a gradient that ends in the page's
 * own colour. The scroll offset and the measured height are shared values, so the parallax style
 * follows them without rendering the component again. The theme's mode picks both the backing
 * colour and the gradient's stops.
 */
import { LinearGradient } from 'expo-linear-gradient';
import { StyleSheet, View } from 'react-native';
import Animated, {
  interpolate,
  type SharedValue,
  useAnimatedStyle,
  useSharedValue,
} from 'react-native-reanimated';

import { PARALLAX } from '@/ui/motion/motion';
import { useReduceMotion } from '@/ui/motion/useReduceMotion';
import { darkColors, withAlpha } from '@/ui/theme/theme';
import { useTheme } from '@/ui/theme/ThemeProvider';

import { FrameImage } from './FrameImage';

type Props = {
  /** Without one the app's default cover shows. */
  imageUrl: string | null | undefined;
  /** The page's scroll offset, for the parallax. */
  scrollY?: SharedValue<number>;
  /** A six-digit hex colour. */
  fadeTo?: string;
};

/** The cover of a profile or a group. It fills its parent and fades out at the bottom. */
export function ProfileBackdrop({ imageUrl, scrollY, fadeTo = darkColors.bg }: Props) {
  const isLight = useTheme().mode === 'light';
  const isStill = useReduceMotion();
  // Starts at 1, and `onLayout` never sets it lower, so the input range `[-height, 0]` below can't
  // collapse to a single point.
  const height = useSharedValue(1);
  const parallax = useAnimatedStyle(() => {
    // Without a scroll offset, or with reduced motion, y stays 0, which gives no shift and a scale
    // of 1.
    const y = scrollY && !isStill ? scrollY.get() : 0;
    // Pulling down makes y negative: at half the height the scale is midway between 1 and
    // `overscrollScale`, and clamping holds it there past the full height. Scrolling up leaves the
    // scale at 1 and only shifts the picture.
    const scale = interpolate(y, [-height.get(), 0], [PARALLAX.overscrollScale, 1], 'clamp');
    return { transform: [{ translateY: Math.max(0, y) * PARALLAX.rate }, { scale }] };
  });

  return (
    <View
      onLayout={({ nativeEvent }) => height.set(Math.max(1, nativeEvent.layout.height))}
      style={[styles.frame, { backgroundColor: isLight ? fadeTo : '#000' }]}
    >
      <Animated.View renderToHardwareTextureAndroid style={[StyleSheet.absoluteFill, parallax]}>
        <FrameImage
          source={imageUrl || require('../../../assets/profile-default-backdrop.jpg')}
          contentPosition={imageUrl ? 'center' : { top: '18%', left: '50%' }}
        />
      </Animated.View>
      <LinearGradient
        colors={[
          'transparent',
          'transparent',
          isLight ? withAlpha(fadeTo, 0) : 'rgba(0,0,0,0.45)',
          fadeTo,
        ]}
        locations={[0, isLight ? 0.55 : 0.5, 0.82, 1]}
        style={StyleSheet.absoluteFill}
      />
    </View>
  );
}

/**
 * Clipping keeps the shifted or enlarged picture inside the frame, and touches pass through to
 * what lies beneath.
 */
const styles = StyleSheet.create({
  frame: { ...StyleSheet.absoluteFill, overflow: 'hidden', pointerEvents: 'none' },
});
