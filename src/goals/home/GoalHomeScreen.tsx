import { StyleSheet } from 'react-native';

import { useFocusLoad } from '@/core/useFocusLoad';
import { useLoad } from '@/core/useLoad';
import { getActiveGoal } from '@/goals/activeGoal';
import { GoalHeader } from '@/goals/GoalHeader';
import { isGoalComplete } from '@/goals/goalProgress';
import { readStore } from '@/goals/goalStore';
import { useTranslation } from '@/i18n/useTranslation';
import { ErrorState } from '@/ui/ErrorState';
import { Screen } from '@/ui/Screen';
import { Spinner } from '@/ui/Spinner';

import { ActiveGoal } from './ActiveGoal';
import { EmptyGoal } from './EmptyGoal';

export function GoalHomeScreen() {
  const { t } = useTranslation();
  const { data, error, reload } = useFocusLoad(() => getActiveGoal({ reconcile: true }), {
    tag: '[goals] load failed:',
  });
  // Offline the load waits for two requests to fail; the device's copy shows meanwhile.
  const stored = useLoad(readStore).data?.activeGoal;
  const placeholder = stored && !isGoalComplete(stored) ? stored : undefined;
  const goal = data === undefined ? placeholder : data;
  return (
    <Screen>
      <GoalHeader
        title={t(goal?.type === 'mixed' ? 'goals.headers.mixedGoal' : 'goals.headers.weeklyGoal')}
      />
      {goal ? (
        <ActiveGoal goal={goal} />
      ) : goal === null ? (
        <EmptyGoal />
      ) : error === null ? (
        <Spinner size="large" style={styles.spinner} />
      ) : (
        <ErrorState
          title={t('common.error')}
          message={t('goals.common.tryAgain')}
          onRetry={reload}
        />
      )}
    </Screen>
  );
}

const styles = StyleSheet.create({ spinner: { marginTop: 48 } });
