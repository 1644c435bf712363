import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet, Text, View } from 'react-native';

import { CHEVRON_FORWARD } from '@/i18n/directionIcons';
import { useI18nLayout } from '@/i18n/useI18nLayout';
import { PressableScale } from '@/ui/PressableScale';
import { spacing, type ThemePalette } from '@/ui/theme';
import { useTheme } from '@/ui/ThemeProvider';
import { useStyles } from '@/ui/useStyles';

import type { JourneyStep } from './journeySteps';

type Props = { step: JourneyStep; busy: boolean; onPress: () => void };

/** One step of the journey; the round mark says whether the title is at it. */
export function JourneyRow({ step, busy, onPress }: Props) {
  const { colors } = useTheme();
  const styles = useStyles(getStyles);
  const { textAlign } = useI18nLayout();
  const isJump = step.key === 'jumpToEpisode';
  const isDisabled = !isJump && (busy || step.isDisabled);
  const color = step.isDestructive ? colors.danger : step.isCurrent ? colors.primary : colors.ink;

  return (
    <PressableScale
      accessibilityRole="button"
      accessibilityState={{ disabled: isDisabled, selected: step.isCurrent }}
      haptic={!isJump && !step.isDestructive}
      disabled={isDisabled}
      hitSlop={0}
      onPress={onPress}
      style={[styles.row, isDisabled && styles.disabled]}
    >
      <View style={styles.icon}>
        <Ionicons name={step.icon} size={18} color={color} />
      </View>
      <View style={styles.texts}>
        <Text style={[styles.label, { color, textAlign }]}>{step.label}</Text>
        <Text style={[styles.subtitle, { textAlign }]}>{step.subtitle}</Text>
      </View>
      {isJump && <Ionicons name={CHEVRON_FORWARD} size={17} color={colors.gray} />}
      {!isJump && !step.isDestructive && (
        <View style={[styles.mark, step.isCurrent && styles.currentMark]}>
          {step.isCurrent && <View style={styles.dot} />}
        </View>
      )}
    </PressableScale>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    row: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm + 2, minHeight: 54 },
    disabled: { opacity: 0.4 },
    icon: { width: 26, alignItems: 'center' },
    texts: { flex: 1, gap: 1, paddingVertical: 7 },
    label: { fontSize: 14.5, lineHeight: 20, fontWeight: '700' },
    subtitle: { fontSize: 12, lineHeight: 17, color: colors.gray },
    mark: {
      width: 20,
      height: 20,
      alignItems: 'center',
      justifyContent: 'center',
      borderWidth: 1.5,
      borderColor: colors.border,
      borderRadius: 10,
    },
    currentMark: { borderColor: colors.primary },
    dot: { width: 10, height: 10, borderRadius: 5, backgroundColor: colors.primary },
  });
