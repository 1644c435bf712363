import { useEffect } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';

import { EASING } from '@/ui/motion/motion';
import { clampShare } from '@/ui/rings/statRings';
import { useTheme } from '@/ui/theme/ThemeProvider';

type Props = {
  /** From 0 to 1. */
  pct?: number;
  color?: string;
  height?: number;
  style?: StyleProp<ViewStyle>;
};

const SLIDE = { duration: 450, easing: EASING.enter };

/** A bar that slides to each new length. Empty, it still shows a stub. */
export function AnimatedProgressBar({ pct = 0, color, height = 5, style }: Props) {
  const { colors } = useTheme();
  const percent = 2 + clampShare(pct) * 98;
  const shown = useSharedValue(percent);
  const length = useAnimatedStyle(() => ({ width: `${shown.get()}%` }));
  useEffect(() => shown.set(withTiming(percent, SLIDE)), [percent, shown]);

  const bar = { height, borderRadius: height / 2 + 1 };
  return (
    <View style={[bar, { overflow: 'hidden', backgroundColor: colors.border }, style]}>
      <Animated.View style={[bar, { backgroundColor: color ?? colors.primary }, length]} />
    </View>
  );
}
