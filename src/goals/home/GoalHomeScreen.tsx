import { StyleSheet } from 'react-native';

import { useFocusLoad } from '@/core/loading/useFocusLoad';
import { getActiveGoal } from '@/goals/activeGoal';
import { GoalLoadError } from '@/goals/GoalLoadError';
import { isGoalComplete } from '@/goals/goalProgress';
import { readStore } from '@/goals/goalStore';
import { useTranslation } from '@/i18n/useTranslation';
import { GoalHeader } from '@/ui/screen/GoalHeader';
import { Screen } from '@/ui/screen/Screen';
import { Spinner } from '@/ui/states/Spinner';

import { ActiveGoal } from './ActiveGoal';
import { EmptyGoal } from './EmptyGoal';

export function GoalHomeScreen() {
  const { t } = useTranslation();
  const synced = useFocusLoad(() => getActiveGoal({ reconcile: true }), {
    tag: '[goals] load failed:',
  });
  // Offline the sync takes many seconds to fail, so the device's copy is what shows.
  const stored = useFocusLoad(async () => (await readStore()).activeGoal, {
    gate: { ttlMs: 0, domains: ['goals'] },
    followsWrites: true,
  }).data;
  const isSettled = synced.data !== undefined;
  const goal = isSettled || (stored && !isGoalComplete(stored)) ? stored : undefined;
  return (
    <Screen>
      <GoalHeader
        title={t(goal?.type === 'mixed' ? 'goals.headers.mixedGoal' : 'goals.headers.weeklyGoal')}
      />
      {goal ? (
        <ActiveGoal goal={goal} />
      ) : goal === null ? (
        <EmptyGoal />
      ) : synced.error === null ? (
        <Spinner size="large" style={styles.spinner} />
      ) : (
        <GoalLoadError onRetry={synced.reload} />
      )}
    </Screen>
  );
}

const styles = StyleSheet.create({ spinner: { marginTop: 48 } });
