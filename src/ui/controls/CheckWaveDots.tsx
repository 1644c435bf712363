import { useLayoutEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, {
  cancelAnimation,
  Easing,
  useAnimatedStyle,
  useSharedValue,
  withDelay,
  withRepeat,
  withSequence,
  withTiming,
} from 'react-native-reanimated';

const STEP_MS = 120;
const SWING_MS = 280;
const REST_MS = 290;

type Props = { size: number; color: string };

/** Three dots that rise one after the other while a round button is busy; `size` is the button's. */
export function CheckWaveDots({ size, color }: Props) {
  return (
    <View style={[styles.row, { gap: Math.max(2, size * 0.08) }]}>
      {[0, 1, 2].map((index) => (
        <Dot key={index} size={size} color={color} delay={index * STEP_MS} />
      ))}
    </View>
  );
}

function Dot({ size, color, delay }: Props & { delay: number }) {
  const lift = useSharedValue(0);
  useLayoutEffect(() => {
    const swing = withSequence(
      withTiming(1, { duration: SWING_MS, easing: Easing.out(Easing.quad) }),
      withTiming(0, { duration: SWING_MS, easing: Easing.in(Easing.quad) }),
      withDelay(REST_MS, withTiming(0, { duration: 0 })),
    );
    lift.set(withDelay(delay, withRepeat(swing, -1)));
    return () => cancelAnimation(lift);
  }, [lift, delay]);

  const height = Math.max(2.5, size * 0.1);
  const motion = useAnimatedStyle(() => ({
    opacity: 0.3 + 0.7 * lift.get(),
    transform: [{ translateY: -height * lift.get() }],
  }));
  const diameter = Math.max(3, Math.round(size * 0.12));
  const circle = { width: diameter, height: diameter, borderRadius: diameter / 2 };
  return <Animated.View style={[circle, { backgroundColor: color }, motion]} />;
}

const styles = StyleSheet.create({ row: { flexDirection: 'row', alignItems: 'center' } });
