import { useEffect, useEffectEvent } from 'react';
import { StyleSheet } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';

import { FADE_FROM } from '@/ui/motion/motion';
import { Text } from '@/ui/Text';
import { radius, spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

const FADE_IN_MS = 200;
const SHOWN_MS = 2200;
const FADE_OUT_MS = 220;

type Props = {
  title: string;
  subtitle: string;
  /** A change shows the toast again. */
  restartKey: string;
  onHide: () => void;
};

export function XpGainToast({ title, subtitle, restartKey, onHide }: Props) {
  const styles = useStyles(getStyles);
  const shown = useSharedValue(FADE_FROM);
  const hidden = useEffectEvent(onHide);

  useEffect(() => {
    shown.set(withTiming(1, { duration: FADE_IN_MS }));
    const timers = [
      setTimeout(() => shown.set(withTiming(0, { duration: FADE_OUT_MS })), SHOWN_MS),
      setTimeout(() => hidden(), SHOWN_MS + FADE_OUT_MS),
    ];
    return () => timers.forEach(clearTimeout);
  }, [shown, restartKey]);

  const drop = useAnimatedStyle(() => ({
    opacity: shown.get(),
    transform: [{ translateY: -12 * (1 - shown.get()) }],
  }));
  return (
    <Animated.View style={[styles.card, drop]}>
      <Text size={15} weight="800" color="primary" align="center" latin>
        {title}
      </Text>
      <Text size={12} weight="600" align="center" numberOfLines={1}>
        {subtitle}
      </Text>
    </Animated.View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    card: {
      minWidth: 180,
      maxWidth: '90%',
      gap: 2,
      paddingHorizontal: spacing.lg,
      paddingVertical: 10,
      borderWidth: 1,
      borderColor: colors.primary,
      borderRadius: radius.md,
      backgroundColor: colors.card,
      boxShadow: '0 4px 12px rgba(0,0,0,0.35)',
    },
  });
