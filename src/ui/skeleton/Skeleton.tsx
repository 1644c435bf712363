import { LinearGradient } from 'expo-linear-gradient';
import { useLayoutEffect, useState } from 'react';
import { type DimensionValue, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import Animated, {
  cancelAnimation,
  useAnimatedStyle,
  useSharedValue,
  withRepeat,
  withSequence,
  withTiming,
} from 'react-native-reanimated';

import { SHIMMER } from '@/ui/motion/motion';
import { useReduceMotion } from '@/ui/motion/useReduceMotion';
import { useTheme } from '@/ui/theme/ThemeProvider';

import { useShimmerClock } from './useShimmerClock';

type Props = {
  width?: DimensionValue;
  height?: number;
  borderRadius?: number;
  style?: StyleProp<ViewStyle>;
};

const PULSE = { low: 0.35, high: 0.75, duration: 650 };

/** One placeholder block: a band of light sweeps across it, or it pulses when motion is to be reduced. */
export function Skeleton({ width = '100%', height = 12, borderRadius = 6, style }: Props) {
  const { colors } = useTheme();
  const reduced = useReduceMotion();
  const [measured, setMeasured] = useState(0);
  const pulse = useSharedValue(PULSE.low);

  useLayoutEffect(() => {
    if (!reduced) return;
    const timing = { duration: PULSE.duration };
    pulse.set(
      withRepeat(withSequence(withTiming(PULSE.high, timing), withTiming(PULSE.low, timing)), -1),
    );
    return () => cancelAnimation(pulse);
  }, [reduced, pulse]);

  const pulsing = useAnimatedStyle(() => ({ opacity: reduced ? pulse.get() : 1 }));
  return (
    <Animated.View
      onLayout={({ nativeEvent }) => setMeasured(nativeEvent.layout.width)}
      style={[
        styles.block,
        { backgroundColor: colors.cardAlt, width, height, borderRadius },
        style,
        pulsing,
      ]}
    >
      <Highlight width={measured} active={!reduced} />
    </Animated.View>
  );
}

function Highlight({ width, active }: { width: number; active: boolean }) {
  const clock = useShimmerClock(active);
  const sweep = useAnimatedStyle(() => ({
    transform: [{ translateX: -width + 2 * width * clock.get() }],
  }));
  if (!active || width <= 0) return null;
  return (
    <Animated.View style={[styles.highlight, sweep]}>
      <LinearGradient
        colors={[CLEAR, LIGHT, LIGHT, CLEAR]}
        locations={[0, 0.4, 0.6, 1]}
        start={{ x: 0, y: 0.5 }}
        end={{ x: 1, y: 0.5 }}
        style={StyleSheet.absoluteFill}
      />
    </Animated.View>
  );
}

const LIGHT = `rgba(255,255,255,${SHIMMER.highlightOpacity})`;
const CLEAR = 'rgba(255,255,255,0)';

const styles = StyleSheet.create({
  block: { overflow: 'hidden' },
  highlight: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
});
