/*
 * Draws a decorative picture: a glowing disc, an archive built from SVG shapes over it, and four
 * round icon badges near the corners. Two swing values drive it, one moving the whole picture up
 * and down and the other changing the opacity of the disc. Both depend on the reduced motion
 * setting, and the picture is hidden from screen readers.
 */
import { StyleSheet, View } from 'react-native';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';
import Svg, { Circle, Rect } from 'react-native-svg';

import { Icon } from '@/ui/Icon';
import { useReduceMotion } from '@/ui/motion/useReduceMotion';
import { useSwing } from '@/ui/motion/useSwing';
import { RadialGlow } from '@/ui/pictures/RadialGlow';
import { radius, type ThemePalette } from '@/ui/theme/theme';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { useStyles } from '@/ui/theme/useStyles';

/**
 * The shapes use these units directly, as the Svg has no viewBox. Both large rectangles are
 * centred on half the width: 34 + 64 / 2 and 29 + 74 / 2 give 66. A new width means moving the
 * shapes too.
 */
const WIDTH = 132;
const HEIGHT = 148;

/**
 * Each place pins a badge to two edges of the picture. The icon name is also the React key, so an
 * icon may appear only once.
 */
const BADGES = [
  { icon: 'heart', place: { top: 12, left: 4 } },
  { icon: 'chatbubble', place: { top: 4, right: 8 } },
  { icon: 'list', place: { bottom: 14, left: 0 } },
  { icon: 'play', place: { bottom: 6, right: 4 } },
] as const;

/** A zipped archive that floats among what it holds. */
export function CinematicIllustration() {
  const { colors } = useTheme();
  const styles = useStyles(getStyles);
  const moves = !useReduceMotion();
  const lift = useSwing(moves, { rest: 0, to: -6, duration: 2400 });
  const glow = useSwing(moves, { rest: 0.55, to: 1, back: 0.45, duration: 1800 });
  // A negative offset moves up, so the picture rises by at most 6 from its resting place.
  const floating = useAnimatedStyle(() => ({ transform: [{ translateY: lift.get() }] }));
  // Maps the swing to a softer range: 0.45 gives about 0.51, 0.55 gives about 0.54 and 1 gives
  // 0.7, so the disc neither vanishes nor turns solid.
  const breathing = useAnimatedStyle(() => ({ opacity: 0.35 + 0.35 * glow.get() }));

  return (
    <Animated.View aria-hidden style={[styles.picture, floating]}>
      <RadialGlow size={WIDTH} opacities={[0.55, 0.12]} midpoint={0.55}>
        <Animated.View style={[styles.disc, breathing]} />
      </RadialGlow>
      <Svg width={WIDTH} height={HEIGHT} style={StyleSheet.absoluteFill}>
        <Rect
          x={34}
          y={52}
          width={64}
          height={60}
          rx={10}
          fill={colors.cardAlt}
          stroke={colors.border}
        />
        <Rect
          x={29}
          y={38}
          width={74}
          height={18}
          rx={6}
          fill={colors.card}
          stroke={colors.primary}
        />
        {[30, 22, 26].map((width, line) => (
          <Rect
            key={line}
            x={43}
            y={68 + line * 12}
            width={width}
            height={4}
            rx={2}
            fill={colors.border}
          />
        ))}
        <Rect x={80} y={57} width={10} height={50} rx={3} fill={colors.primary} />
        {[70, 82, 94].map((y) => (
          <Circle key={y} cx={85} cy={y} r={2} fill={colors.onPrimary} />
        ))}
      </Svg>
      {BADGES.map(({ icon, place }) => (
        <View key={icon} style={[styles.badge, place]}>
          <Icon name={icon} size={12} color="primary" />
        </View>
      ))}
    </Animated.View>
  );
}

/**
 * Badges are positioned absolutely against the picture, whose fixed size keeps them in place
 * around the drawing.
 */
const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    picture: { width: WIDTH, height: HEIGHT, justifyContent: 'center' },
    disc: { width: 90, height: 90, borderRadius: radius.pill, backgroundColor: colors.primary },
    badge: {
      position: 'absolute',
      width: 26,
      height: 26,
      alignItems: 'center',
      justifyContent: 'center',
      borderWidth: 1,
      borderColor: colors.primary,
      borderRadius: radius.pill,
      backgroundColor: colors.card,
    },
  });
