import type { ComponentProps, ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { GoalFooter } from '@/goals/GoalFooter';
import type { GoalDraft, WeeklyGoal } from '@/goals/goalTypes';
import { useTranslation } from '@/i18n/useTranslation';
import { ScrollPage } from '@/ui/list/List';
import { GoalHeader } from '@/ui/screen/GoalHeader';
import { Screen } from '@/ui/screen/Screen';
import { Text } from '@/ui/Text';
import { spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

/** What one step hands to the next; `goal` is as the edit began. Nothing is stored before the last one saves. */
export type WizardParams = { draft?: GoalDraft; editing?: boolean; goal?: WeeklyGoal } | undefined;

type Props = {
  step: number;
  editing: boolean;
  title: string;
  button: ComponentProps<typeof GoalFooter>;
  children: ReactNode;
};

export function WizardStep({ step, editing, title, button, children }: Props) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  return (
    <Screen>
      <GoalHeader title={t(editing ? 'goals.headers.editGoal' : 'goals.headers.newGoal')} />
      <GoalStepper step={step} />
      <ScrollPage contentContainerStyle={styles.page}>
        <Text variant="title" size={20} heading={2}>
          {title}
        </Text>
        {children}
      </ScrollPage>
      <GoalFooter {...button} />
    </Screen>
  );
}

function GoalStepper({ step, total = 3 }: { step: number; total?: number }) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  return (
    <View
      accessible
      role="img"
      aria-label={t('goals.a11y.stepOf', { step, total })}
      style={styles.dots}
    >
      {Array.from({ length: total }, (_, index) => (
        <View key={index} style={[styles.dot, index < step && styles.reached]} />
      ))}
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    page: { gap: spacing.lg, paddingBottom: spacing.lg },
    dots: {
      flexDirection: 'row',
      justifyContent: 'center',
      gap: spacing.sm,
      marginBottom: spacing.lg,
    },
    dot: {
      width: 10,
      height: 10,
      borderWidth: 1,
      borderRadius: 5,
      borderColor: colors.border,
      backgroundColor: colors.cardAlt,
    },
    reached: { borderColor: colors.primary, backgroundColor: colors.primary },
  });
