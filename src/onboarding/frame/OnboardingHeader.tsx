import { useNavigation } from '@react-navigation/native';
import { useEffect } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import Animated, {
  type SharedValue,
  useAnimatedStyle,
  useSharedValue,
  withTiming,
} from 'react-native-reanimated';

import { CHEVRON_BACK } from '@/i18n/directionIcons';
import type { TextKey } from '@/i18n/textKeys';
import { useTranslation } from '@/i18n/useTranslation';
import { IconButton } from '@/ui/controls/IconButton';
import { TIMING } from '@/ui/motion/motion';
import { Text } from '@/ui/Text';
import { radius, spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

export const TOTAL_STEPS = 7;
const BACK_SIZE = 38;

export type HeaderProps = { step: number; total?: number; labelKey?: TextKey; showBack?: boolean };

export function OnboardingHeader({
  step,
  total = TOTAL_STEPS,
  labelKey = 'onboarding.header.gettingStarted',
  showBack = true,
}: HeaderProps) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const navigation = useNavigation();
  return (
    <View style={styles.header}>
      <View style={styles.backSlot}>
        {showBack && (
          <IconButton
            icon={CHEVRON_BACK}
            label={t('onboarding.header.back')}
            size={BACK_SIZE}
            background="card"
            onPress={() => navigation.goBack()}
            style={styles.back}
          />
        )}
      </View>
      <Text size={11} weight="800" color="primary" style={styles.label}>
        {t(labelKey)}
      </Text>
      <OnboardingProgressBar step={step} total={total} style={styles.stretched} />
      <Text size={12.5} weight="700" color="gray" style={styles.counter}>
        {t('onboarding.stepCounter', { step, total })}
      </Text>
    </View>
  );
}

type BarProps = { step: number; total?: number; style?: StyleProp<ViewStyle> };

/** One segment per step; they fill one after the other up to the current step. */
export function OnboardingProgressBar({ step, total = TOTAL_STEPS, style }: BarProps) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const progress = useSharedValue(0);
  useEffect(() => progress.set(withTiming(step, TIMING.standard)), [progress, step]);
  return (
    <View
      accessible
      role="progressbar"
      aria-label={t('onboarding.progress.stepOf', { step, total })}
      aria-valuemin={0}
      aria-valuemax={total}
      aria-valuenow={step}
      style={[styles.bar, style]}
    >
      {Array.from({ length: total }, (_, index) => (
        <Segment key={index} index={index} progress={progress} />
      ))}
    </View>
  );
}

function Segment({ index, progress }: { index: number; progress: SharedValue<number> }) {
  const styles = useStyles(getStyles);
  const filled = useAnimatedStyle(() => ({
    width: `${Math.min(Math.max(progress.get() - index, 0), 1) * 100}%`,
  }));
  return (
    <View style={styles.track}>
      <Animated.View style={[styles.fill, filled]} />
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    header: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: spacing.md,
      paddingHorizontal: spacing.lg,
      paddingBottom: spacing.sm,
    },
    backSlot: { width: BACK_SIZE, height: BACK_SIZE },
    back: { borderWidth: 1, borderColor: colors.border, borderRadius: radius.sm },
    label: { flexShrink: 1, letterSpacing: 1 },
    stretched: { flex: 1, minWidth: 84 },
    counter: { flexShrink: 0 },
    bar: { flexDirection: 'row', gap: spacing.xs + 2 },
    track: {
      flex: 1,
      height: 4,
      overflow: 'hidden',
      borderRadius: radius.pill,
      backgroundColor: colors.cardAlt,
    },
    fill: { height: 4, backgroundColor: colors.primary },
  });
