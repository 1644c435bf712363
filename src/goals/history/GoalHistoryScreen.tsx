import { useNavigation } from '@react-navigation/native';
import { StyleSheet, View } from 'react-native';

import { getActiveGoal } from '@/goals/activeGoal';
import { GoalFooter } from '@/goals/GoalFooter';
import { GoalLoadError } from '@/goals/GoalLoadError';
import { goalProgress, percentText } from '@/goals/goalProgress';
import { readStore } from '@/goals/goalStore';
import { localizedGoalStatusCompleted } from '@/goals/goalTexts';
import type { GoalState } from '@/goals/goalTypes';
import { useGoalLoad } from '@/goals/useGoalLoad';
import { useTranslation } from '@/i18n/useTranslation';
import { Card } from '@/ui/list/Card';
import { List } from '@/ui/list/List';
import { clampShare } from '@/ui/rings/statRings';
import { GoalHeader } from '@/ui/screen/GoalHeader';
import { Screen } from '@/ui/screen/Screen';
import { EmptyState } from '@/ui/states/EmptyState';
import { ProgressBar } from '@/ui/states/ProgressBar';
import { Spinner } from '@/ui/states/Spinner';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';

type Week = { weekNumber: number; pct: number; completed: boolean; isCurrent?: boolean };

function weeksOf({ activeGoal: goal, history }: GoalState): Week[] {
  if (!goal) return history;
  const { pct } = goalProgress(goal);
  return [{ weekNumber: goal.weekNumber, pct, completed: pct >= 1, isCurrent: true }, ...history];
}

async function loadWeeks(): Promise<Week[]> {
  // This may archive the goal, so the history is read after it.
  await getActiveGoal({ reconcile: true });
  return weeksOf(await readStore());
}

export function GoalHistoryScreen() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const { data: weeks, isLoading, reload } = useGoalLoad(loadWeeks, weeksOf);
  return (
    <Screen>
      <GoalHeader title={t('goals.headers.goalHistory')} />
      {isLoading ? (
        <Spinner size="large" fill />
      ) : !weeks ? (
        <GoalLoadError onRetry={reload} />
      ) : (
        <List
          data={weeks}
          // Two entries can share an id.
          keyExtractor={(_week, index) => String(index)}
          renderItem={({ item, index }) => (
            <WeekRow week={item} isFirst={index === 0} isLast={index === weeks.length - 1} />
          )}
          ListEmptyComponent={<EmptyState icon="time-outline" message={t('goals.history.empty')} />}
          tabIndex={0}
          contentContainerStyle={styles.page}
        />
      )}
      <GoalFooter
        label={t('goals.common.viewStatistics')}
        onPress={() => navigation.navigate('GoalStats')}
      />
    </Screen>
  );
}

/** The rows join into one card. */
function WeekRow({ week, isFirst, isLast }: { week: Week; isFirst: boolean; isLast: boolean }) {
  const { t } = useTranslation();
  const share = clampShare(week.pct);
  const number = week.weekNumber;
  return (
    <Card accessible style={[styles.row, !isFirst && styles.openTop, !isLast && styles.openBottom]}>
      <View style={styles.line}>
        <View style={styles.texts}>
          <Text size={15} weight="700">
            {t(week.isCurrent ? 'goals.history.weekNow' : 'goals.history.week', { number })}
          </Text>
          <Text size={12.5} weight="600" color={week.completed ? 'primary' : 'gray'}>
            {week.completed ? localizedGoalStatusCompleted(t) : percentText(share)}
          </Text>
        </View>
        <Text aria-hidden variant="title" size={20} latin>
          {percentText(share)}
        </Text>
      </View>
      <ProgressBar progress={share} height={8} trackColor="cardAlt" />
    </Card>
  );
}

const styles = StyleSheet.create({
  page: { paddingBottom: spacing.lg },
  row: { gap: spacing.sm },
  openTop: { borderTopWidth: 0, borderTopLeftRadius: 0, borderTopRightRadius: 0 },
  openBottom: { borderBottomLeftRadius: 0, borderBottomRightRadius: 0 },
  line: { flexDirection: 'row', alignItems: 'center' },
  texts: { flex: 1, gap: 2 },
});
