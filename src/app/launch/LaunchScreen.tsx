import * as SplashScreen from 'expo-splash-screen';
import { useEffect, useEffectEvent } from 'react';
import { StyleSheet } from 'react-native';
import Animated, {
  cancelAnimation,
  interpolate,
  useAnimatedStyle,
  useSharedValue,
  withRepeat,
  withTiming,
} from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import { EASING, LAUNCH } from '@/ui/motion/motion';
import { useReduceMotion } from '@/ui/motion/useReduceMotion';

import { LaunchLogo } from './LaunchLogo';

type Props = { visible: boolean; onHidden: () => void };

/** The overlay between the native splash and the first useful screen; it fades out once. */
export function LaunchScreen({ visible, onHidden }: Props) {
  const reduceMotion = useReduceMotion();
  const pulse = useSharedValue(0);
  const fade = useSharedValue(1);
  const hidden = useEffectEvent(() => onHidden());

  useEffect(() => {
    if (reduceMotion) pulse.set(1);
    else {
      const breath = withTiming(1, { duration: LAUNCH.pulse, easing: EASING.standard });
      pulse.set(withRepeat(breath, -1, true));
    }
    return () => cancelAnimation(pulse);
  }, [pulse, reduceMotion]);

  useEffect(() => {
    if (visible) return;
    const finish = () => hidden();
    cancelAnimation(pulse);
    fade.set(
      withTiming(0, { duration: LAUNCH.fade, easing: EASING.exit }, (finished) => {
        if (finished) scheduleOnRN(finish);
      }),
    );
  }, [fade, pulse, visible]);

  const overlay = useAnimatedStyle(() => ({ opacity: fade.get() }));
  const glow = useAnimatedStyle(() => ({ opacity: interpolate(pulse.get(), [0, 1], [0.35, 1]) }));
  const logo = useAnimatedStyle(() => ({
    opacity: interpolate(pulse.get(), [0, 1], [LAUNCH.opacityMin, 1]),
    transform: [{ scale: interpolate(pulse.get(), [0, 1], [1, LAUNCH.scaleMax]) }],
  }));

  return (
    <Animated.View
      style={[styles.overlay, { pointerEvents: visible ? 'auto' : 'none' }, overlay]}
      accessibilityRole="progressbar"
      accessibilityLabel="Vondrel is loading"
      onLayout={() => {
        SplashScreen.hideAsync().catch(() => {});
      }}
    >
      <LaunchLogo glowStyle={glow} logoStyle={logo} />
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  overlay: {
    ...StyleSheet.absoluteFill,
    zIndex: 1000,
    elevation: 1000,
    backgroundColor: '#111111',
    alignItems: 'center',
    justifyContent: 'center',
  },
});
