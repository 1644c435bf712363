import { useNavigation } from '@react-navigation/native';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { useAction } from '@/core/writing/useAction';
import { useTranslation } from '@/i18n/useTranslation';
import { showDialog } from '@/platform/dialog';
import { CheckMark } from '@/ui/controls/Checkbox';
import { PressableScale } from '@/ui/controls/PressableScale';
import { SegmentedBar } from '@/ui/controls/SegmentedBar';
import { Icon } from '@/ui/Icon';
import { Card } from '@/ui/list/Card';
import { ScrollPage } from '@/ui/list/List';
import { GoalHeader } from '@/ui/screen/GoalHeader';
import { Screen } from '@/ui/screen/Screen';
import { SectionHeader } from '@/ui/screen/SectionHeader';
import { Spinner } from '@/ui/states/Spinner';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';

import { getActiveGoal } from './activeGoal';
import { goalMediaKind } from './addTitleToGoal';
import { addGoalProgress } from './goalEditing';
import { GoalFooter } from './GoalFooter';
import { GoalLoadError } from './GoalLoadError';
import { GoalTitleRow } from './GoalTitleRow';
import { getSpecificShowList, isSameTitle } from './goalTitles';
import type { GoalPickerTitle, WeeklyGoal } from './goalTypes';
import { getRecentShowsForProgress } from './pickerTitles';
import { useGoalLoad } from './useGoalLoad';

const isListed = (titles: GoalPickerTitle[], title: GoalPickerTitle) =>
  titles.some((one) => isSameTitle(one, title));

type TitleId = GoalPickerTitle['tmdb_id'];

export function AddGoalProgressScreen() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const [chosenTab, setTab] = useState<'episodes' | 'movies'>();
  /** In the order in which they were ticked. */
  const [selection, setSelection] = useState<TitleId[]>([]);
  const [manualIndex, setManualIndex] = useState(0);
  const { data, isLoading, reload } = useGoalLoad<[WeeklyGoal | null, GoalPickerTitle[]]>(
    () => Promise.all([getActiveGoal({ reconcile: true }), getRecentShowsForProgress(6)]),
    ({ activeGoal }) => [activeGoal, []],
  );
  const [goal = null, loaded = []] = data ?? [];
  const tab = chosenTab ?? (goalMediaKind(goal) === 'movie' ? 'movies' : 'episodes');
  // A goal for chosen series counts no other.
  const own = getSpecificShowList(goal);
  const recent = own.length ? loaded.filter((show) => isListed(own, show)) : loaded;
  const choices = own.length ? own : loaded;
  const manualShow = choices[manualIndex % (choices.length || 1)];
  const isFilm = tab === 'movies';
  const amount = isFilm ? 1 : Math.max(1, selection.length);

  const showNoGoal = () =>
    showDialog(t('goals.addProgress.noActiveGoalTitle'), t('goals.addProgress.noActiveGoalBody'));
  const add = useAction(addGoalProgress, {
    tag: '[goals] adding progress failed:',
    onSuccess: (changed) => (changed ? navigation.goBack() : showNoGoal()),
    onError: (message) =>
      showDialog(t('goals.addProgress.addFailedTitle'), message || t('goals.common.tryAgain')),
  });

  function submit() {
    if (!goal) return showNoGoal();
    void add.run({
      amount,
      mediaType: isFilm ? 'movie' : 'tv',
      showId: selection[0] ?? manualShow?.tmdb_id,
      subGoalId: goal.type === 'mixed' ? tab : null,
    });
  }

  const toggle = (id: TitleId) =>
    setSelection((ids) => (ids.includes(id) ? ids.filter((one) => one !== id) : [...ids, id]));
  const label = isFilm
    ? t('goals.addProgress.addOneMovie')
    : t('goals.addProgress.addEpisodes', { count: amount });

  return (
    <Screen>
      <GoalHeader title={t('goals.headers.addProgress')} />
      <SegmentedBar
        variant="track"
        segments={[
          { key: 'episodes', label: t('goals.addProgress.tabEpisodes') },
          { key: 'movies', label: t('goals.addProgress.tabMovies') },
        ]}
        value={tab}
        onChange={setTab}
        style={styles.tabs}
      />
      {isLoading ? (
        <Spinner size="large" fill />
      ) : !data ? (
        <GoalLoadError onRetry={reload} />
      ) : (
        <ScrollPage contentContainerStyle={styles.page}>
          {isFilm ? (
            <Text color="gray" style={styles.hint}>
              {t('goals.addProgress.moviesHint')}
            </Text>
          ) : (
            <RecentShows shows={recent} selection={selection} onToggle={toggle} />
          )}
          <ManualEntry show={manualShow} onNext={() => setManualIndex(manualIndex + 1)} />
        </ScrollPage>
      )}
      <GoalFooter
        label={add.isBusy ? t('goals.common.adding') : label}
        disabled={!data || isLoading || add.isBusy}
        onPress={submit}
      />
    </Screen>
  );
}

type RecentProps = {
  shows: GoalPickerTitle[];
  selection: TitleId[];
  onToggle: (id: TitleId) => void;
};

function RecentShows({ shows, selection, onToggle }: RecentProps) {
  const { t } = useTranslation();
  if (!shows.length) return null;
  return (
    <View>
      <SectionHeader title={t('goals.addProgress.recentlyWatched')} />
      <Card divided>
        {shows.map((show) => (
          <PressableScale
            key={show.tmdb_id}
            accessibilityRole="checkbox"
            accessibilityLabel={show.title}
            accessibilityState={{ checked: selection.includes(show.tmdb_id) }}
            haptic
            hitSlop={0}
            onPress={() => onToggle(show.tmdb_id)}
          >
            <GoalTitleRow title={show} caption={null} posterWidth={40}>
              <CheckMark checked={selection.includes(show.tmdb_id)} size={24} round />
            </GoalTitleRow>
          </PressableScale>
        ))}
      </Card>
    </View>
  );
}

function ManualEntry({ show, onNext }: { show?: GoalPickerTitle; onNext: () => void }) {
  const { t } = useTranslation();
  const field = (label: string, value: string) => (
    <>
      <Text color="gray">{label}</Text>
      <Text size={14.5} weight="700" align="end" numberOfLines={1} style={styles.value}>
        {value}
      </Text>
    </>
  );
  return (
    <View>
      <SectionHeader title={t('goals.addProgress.manualEntry')} />
      <Card divided>
        <PressableScale
          accessibilityRole="button"
          hitSlop={0}
          repeatable
          onPress={onNext}
          style={styles.field}
        >
          {field(t('goals.addProgress.showLabel'), show?.title || t('goals.common.select'))}
          <Icon name="chevron-down" size={16} color="gray" />
        </PressableScale>
        <View accessible style={styles.field}>
          {field(t('goals.addProgress.episodeLabel'), t('goals.addProgress.latest'))}
        </View>
      </Card>
    </View>
  );
}

const styles = StyleSheet.create({
  tabs: { marginHorizontal: spacing.lg, marginBottom: spacing.lg },
  page: { gap: spacing.xl, paddingBottom: spacing.lg },
  hint: { lineHeight: 21 },
  field: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm, padding: spacing.lg },
  value: { flex: 1 },
});
