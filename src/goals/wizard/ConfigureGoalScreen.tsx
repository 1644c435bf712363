import { useNavigation } from '@react-navigation/native';
import { useState } from 'react';
import { View } from 'react-native';

import { useRouteParams } from '@/core/navigation';
import { buildDraft } from '@/goals/drafts';
import {
  applySubGoalTargetUpdate,
  localizedGoalTypeUnit,
  localizedSubGoalLabel,
  localizedWatchTargetLabel,
} from '@/goals/goalTexts';
import { DEFAULT_EPISODE_TARGET, isSameTitle } from '@/goals/goalTitles';
import { type GoalShowEntry, type GoalSubGoal, goalTypeInfo } from '@/goals/goalTypes';
import { useTranslation } from '@/i18n/useTranslation';
import { Card } from '@/ui/list/Card';
import { SectionHeader } from '@/ui/screen/SectionHeader';
import { Text } from '@/ui/Text';

import {
  choicesOf,
  completeDraft,
  lacksTitles,
  changeCount,
  TITLE_LISTS,
  type TitleList,
  withPick,
  withTitles,
} from './choices';
import { CounterCard, CounterRow } from './Counter';
import { GoalShowPickerModal, type PickerTab } from './GoalShowPickerModal';
import { TitleListBlock } from './TitleListBlock';
import { type WizardParams, WizardStep } from './WizardStep';

declare global {
  interface RouteParams {
    ConfigureGoal: WizardParams;
  }
}

type PickerRequest = { isOpen: boolean; list: TitleList; tab: PickerTab };

export function ConfigureGoalScreen() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const params = useRouteParams('ConfigureGoal');
  const draft = params?.draft ?? buildDraft({ type: 'episodes' });
  const editing = params?.editing ?? false;
  const [choices, setChoices] = useState(() => choicesOf(draft));
  const [picker, setPicker] = useState<PickerRequest>({
    isOpen: false,
    list: 'shows',
    tab: 'select',
  });
  const type = goalTypeInfo(draft.type)?.key ?? 'episodes';
  const { count, subGoals } = choices;

  const changeList = (list: TitleList, change: (titles: GoalShowEntry[]) => GoalShowEntry[]) =>
    setChoices((old) => withTitles(old, list, change(old[list])));
  const listProps = (list: TitleList) => ({
    items: choices[list],
    mediaType: TITLE_LISTS[list].mediaType,
    onOpenPicker: (tab: PickerTab) => setPicker({ isOpen: true, list, tab }),
    onRemove: (removed: GoalShowEntry) =>
      changeList(list, (titles) => titles.filter((title) => !isSameTitle(title, removed))),
  });
  const bumpEpisodeTarget = (bumped: GoalShowEntry, step: number) => {
    const episodeTarget = changeCount(bumped.episodeTarget ?? DEFAULT_EPISODE_TARGET, step);
    changeList('shows', (shows) =>
      shows.map((show) => (isSameTitle(show, bumped) ? { ...show, episodeTarget } : show)),
    );
  };
  const counter = {
    value: count,
    onStep: (step: number) =>
      setChoices((old) => ({ ...old, count: changeCount(old.count, step) })),
  };
  const next = () =>
    navigation.navigate('GoalCreateSettings', { ...params, draft: completeDraft(draft, choices) });

  return (
    <WizardStep
      step={2}
      editing={editing}
      title={t('goals.configure.stepTitle')}
      button={{
        label: t('goals.common.next'),
        disabled: lacksTitles(type, choices),
        onPress: next,
      }}
    >
      {(type === 'episodes' || type === 'movies' || type === 'watch_time') && (
        <CounterCard
          {...counter}
          size={56}
          label={t('goals.configure.perWeek', { unit: localizedGoalTypeUnit(t, type) })}
          caption={t('goals.configure.unitCount', {
            count,
            unit: localizedGoalTypeUnit(t, type, count === 1),
          })}
        />
      )}
      {type === 'specific_show' && (
        <TitleListBlock
          {...listProps('shows')}
          title={t('goals.configure.yourShows')}
          onBumpEpisodeTarget={bumpEpisodeTarget}
        />
      )}
      {type === 'specific_movie' && (
        <>
          <TitleListBlock {...listProps('movies')} title={t('goals.configure.yourMovies')} />
          <CounterCard
            {...counter}
            size={36}
            label={t('goals.configure.moviesToWatch')}
            caption={localizedWatchTargetLabel(t, 'movies', count)}
          />
        </>
      )}
      {type === 'mixed' && subGoals && (
        <>
          <SubGoalTargets
            subGoals={subGoals}
            onChange={(changed) => setChoices((old) => ({ ...old, subGoals: changed }))}
          />
          <Text color="gray">{t('goals.configure.optionalTitles')}</Text>
          <TitleListBlock
            {...listProps('mixedMovies')}
            title={t('goals.configure.moviesSection')}
            emptyTitle={t('goals.configure.noMoviesPicked')}
            emptySub={t('goals.configure.mixedMoviesEmptySub')}
          />
          <TitleListBlock
            {...listProps('mixedShows')}
            title={t('goals.configure.tvShowsSection')}
            emptyTitle={t('goals.configure.noShowsPicked')}
            emptySub={t('goals.configure.mixedShowsEmptySub')}
          />
        </>
      )}
      <GoalShowPickerModal
        {...TITLE_LISTS[picker.list]}
        visible={picker.isOpen}
        initialTab={picker.tab}
        excludeIds={
          TITLE_LISTS[picker.list].mode === 'add'
            ? choices[picker.list].map((title) => title.tmdb_id)
            : []
        }
        onPick={(title) => setChoices((old) => withPick(old, picker.list, title))}
        onClose={() => setPicker({ ...picker, isOpen: false })}
      />
    </WizardStep>
  );
}

type TargetsProps = { subGoals: GoalSubGoal[]; onChange: (subGoals: GoalSubGoal[]) => void };

function SubGoalTargets({ subGoals, onChange }: TargetsProps) {
  const { t } = useTranslation();
  return (
    <View>
      <SectionHeader title={t('goals.configure.mixedTargets')} />
      <Card divided>
        {subGoals.map(({ id, target }) => (
          <CounterRow
            key={id}
            label={localizedSubGoalLabel(t, id, target)}
            value={target}
            onStep={(step) => onChange(applySubGoalTargetUpdate(t, subGoals, id, target + step))}
          />
        ))}
      </Card>
    </View>
  );
}
