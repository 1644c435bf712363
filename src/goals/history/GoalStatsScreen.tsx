import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { syncAndReconcile } from '@/goals/activeGoal';
import { GoalLoadError } from '@/goals/GoalLoadError';
import { amountText, percentText } from '@/goals/goalProgress';
import { readSyncedStore } from '@/goals/goalStore';
import { localizedGoalFilterLabel, localizedPieTypeLabel } from '@/goals/goalTexts';
import type { GoalState } from '@/goals/goalTypes';
import { GOAL_FILTER_KEYS, type GoalStatsSummary, summarizeGoals } from '@/goals/statistics';
import { useGoalLoad } from '@/goals/useGoalLoad';
import { useTranslation } from '@/i18n/useTranslation';
import { Chip } from '@/ui/controls/Chip';
import { Icon } from '@/ui/Icon';
import { Card } from '@/ui/list/Card';
import { ScrollPage } from '@/ui/list/List';
import { GoalDonutChart } from '@/ui/rings/GoalDonutChart';
import { GoalHeader } from '@/ui/screen/GoalHeader';
import { Screen } from '@/ui/screen/Screen';
import { SectionHeader } from '@/ui/screen/SectionHeader';
import { Spinner } from '@/ui/states/Spinner';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';
import { useTheme } from '@/ui/theme/ThemeProvider';

const PIE_COLORS = {
  episodes: 'primary',
  movies: 'accent',
  watch_time: 'success',
  mixed: 'warning',
} as const;

/** All periods from one sync, so that the filter needs no request. */
const periodsOf = (state: GoalState) =>
  GOAL_FILTER_KEYS.map((period) => ({ period, stats: summarizeGoals(state, period, new Date()) }));

const loadPeriods = () => syncAndReconcile().then(readSyncedStore).then(periodsOf);

export function GoalStatsScreen() {
  const { t } = useTranslation();
  const [taps, setTaps] = useState(0);
  const { data, isLoading, reload } = useGoalLoad(loadPeriods, periodsOf);
  const shown = data?.[taps % data.length];
  return (
    <Screen>
      <GoalHeader title={t('goals.headers.goalStats')} />
      {shown ? (
        <ScrollPage contentContainerStyle={styles.page}>
          <Chip
            label={localizedGoalFilterLabel(t, shown.period)}
            height={36}
            trailing={<Icon name="chevron-down" size={14} color="gray" />}
            haptic
            repeatable
            onPress={() => setTaps(taps + 1)}
            style={styles.filter}
          />
          <Figures stats={shown.stats} />
          <GoalTypes pie={shown.stats.pie} />
        </ScrollPage>
      ) : isLoading ? (
        <Spinner size="large" fill />
      ) : (
        <GoalLoadError onRetry={reload} />
      )}
    </Screen>
  );
}

function Figures({ stats }: { stats: GoalStatsSummary }) {
  const { t } = useTranslation();
  const keys = ['goalsCompleted', 'episodesWatched', 'weeksActive', 'watchHours'] as const;
  return (
    <View style={styles.grid}>
      {keys.map((key) => (
        <StatCard key={key} label={t(`goals.stats.${key}`)} value={stats[key]} />
      ))}
      <Card accessible style={styles.cell}>
        <Text size={12.5} color="gray">
          {t('goals.stats.longestStreak')}
        </Text>
        <Text variant="title" size={26} color="primary">
          {t('goals.stats.streakWeeks', { count: stats.longestStreak })}
        </Text>
      </Card>
    </View>
  );
}

function StatCard({ label, value }: { label: string; value: number }) {
  return (
    <Card accessible role="group" aria-label={`${label}: ${amountText(value)}`} style={styles.cell}>
      <Text variant="title" size={26}>
        {amountText(value)}
      </Text>
      <Text size={12.5} color="gray">
        {label}
      </Text>
    </Card>
  );
}

function GoalTypes({ pie }: Pick<GoalStatsSummary, 'pie'>) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const slices = pie.map((slice) => ({ ...slice, color: colors[PIE_COLORS[slice.key]] }));
  return (
    <View>
      <SectionHeader title={t('goals.stats.goalTypes')} />
      <Card style={styles.types}>
        <View style={styles.donut}>
          <GoalDonutChart slices={slices} size={168} strokeWidth={24} trackColor={colors.border} />
        </View>
        {slices.map(({ key, color, pct }) => (
          <View key={key} accessible style={styles.legend}>
            <View style={[styles.dot, { backgroundColor: color }]} />
            <Text weight="600" style={styles.legendLabel}>
              {localizedPieTypeLabel(t, key)}
            </Text>
            <Text weight="700" color="gray" latin>
              {percentText(pct)}
            </Text>
          </View>
        ))}
      </Card>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { gap: spacing.lg },
  filter: { alignSelf: 'flex-start' },
  grid: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.md },
  cell: { flexGrow: 1, flexBasis: '40%', gap: 2 },
  types: { gap: spacing.md },
  donut: { alignItems: 'center' },
  legend: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  legendLabel: { flex: 1 },
  dot: { width: 10, height: 10, borderRadius: 5 },
});
