import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, {
  useAnimatedProps,
  useAnimatedStyle,
  useSharedValue,
  withDelay,
  withSequence,
  withTiming,
} from 'react-native-reanimated';
import Svg, { Circle } from 'react-native-svg';

import { Icon } from '@/ui/Icon';
import { DURATION, EASING } from '@/ui/motion/motion';
import { useReduceMotion } from '@/ui/motion/useReduceMotion';
import { usePulse } from '@/ui/motion/useSwing';
import { ZoomIn } from '@/ui/motion/ZoomIn';
import { clampShare } from '@/ui/rings/statRings';
import { useTheme } from '@/ui/theme/ThemeProvider';

const SIZE = 168;
const CIRCLE = { cx: 84, cy: 84, r: 81.5, strokeWidth: 5, fill: 'none' };
const CIRCUMFERENCE = 2 * Math.PI * CIRCLE.r;
const FILL_MS = 420;
const FALL_MS = 700;

const AnimatedCircle = Animated.createAnimatedComponent(Circle);

/** A ring that fills clockwise and pulses until it is complete. */
export function ProgressRing({ progress, complete }: { progress: number; complete?: boolean }) {
  const { colors } = useTheme();
  const reduceMotion = useReduceMotion();
  const pulse = usePulse(!complete && !reduceMotion, 1.035, 900);
  const filled = useSharedValue(0);
  useEffect(() => {
    const duration = reduceMotion ? DURATION.fast : FILL_MS;
    // The target moves every few frames, so a curve that starts slowly would fall far behind.
    filled.set(withTiming(clampShare(progress), { duration, easing: EASING.enter }));
  }, [progress, reduceMotion, filled]);
  const arc = useAnimatedProps(() => ({ strokeDashoffset: CIRCUMFERENCE * (1 - filled.get()) }));

  return (
    <Animated.View style={[styles.ring, pulse]}>
      <Svg width={SIZE} height={SIZE} style={StyleSheet.absoluteFill}>
        <Circle {...CIRCLE} stroke={colors.border} />
        <AnimatedCircle
          {...CIRCLE}
          animatedProps={arc}
          stroke={complete ? colors.success : colors.primary}
          strokeLinecap="round"
          strokeDasharray={[CIRCUMFERENCE, CIRCUMFERENCE]}
          transform={`rotate(-90 ${CIRCLE.cx} ${CIRCLE.cy})`}
        />
      </Svg>
      {complete ? (
        <ZoomIn from={0}>
          <Icon name="checkmark-circle" size={54} color="success" />
        </ZoomIn>
      ) : (
        <Icon name="cloud-upload-outline" size={40} color="primary" />
      )}
    </Animated.View>
  );
}

/** A few dots that fall once over their parent. */
export function SubtleConfetti() {
  if (useReduceMotion()) return null;
  return (
    <View style={styles.confetti}>
      {Array.from({ length: 12 }, (_, index) => (
        <ConfettiDot key={index} index={index} />
      ))}
    </View>
  );
}

function ConfettiDot({ index }: { index: number }) {
  const { colors } = useTheme();
  const opacity = useSharedValue(0);
  const fall = useSharedValue(0);
  useEffect(() => {
    const delay = (index % 6) * 40;
    const fadeIn = withTiming(0.7, { duration: DURATION.fast });
    const fadeOut = withDelay(FALL_MS - DURATION.fast, withTiming(0, { duration: 200 }));
    opacity.set(withDelay(delay, withSequence(fadeIn, fadeOut)));
    fall.set(withDelay(delay, withTiming(48, { duration: FALL_MS, easing: EASING.exit })));
  }, [index, opacity, fall]);
  const motion = useAnimatedStyle(() => ({
    opacity: opacity.get(),
    transform: [{ translateY: fall.get() }],
  }));
  const size = 3 + (index % 3);
  const left = `${8 + ((17 * index) % 84)}%` as const;
  const dot = { left, width: size, height: size, backgroundColor: colors.primary };
  return <Animated.View style={[styles.dot, dot, motion]} />;
}

const styles = StyleSheet.create({
  ring: { width: SIZE, height: SIZE, alignItems: 'center', justifyContent: 'center' },
  confetti: { ...StyleSheet.absoluteFill, overflow: 'hidden', pointerEvents: 'none' },
  dot: { position: 'absolute', top: 24, borderRadius: 3 },
});
