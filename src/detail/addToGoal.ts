import { captureUser } from '@/core/account/userChange';
import { errorMessage } from '@/core/backend/errorMessage';
import { logWarning } from '@/core/log';
import { navigationRef } from '@/core/navigation';
import { addTitleToGoal, type AddTitleToGoalResult } from '@/goals/addTitleToGoal';
import { translate as t } from '@/i18n/i18n';
import { showDialog } from '@/platform/dialog';

import type { GoalEntry, TitlePage } from './titlePage';

type PageTitle = Pick<TitlePage, 'tmdbId' | 'mediaType' | 'title' | 'posterPath'>;

function openGoalHome(): void {
  const params = { screen: 'GoalHome', initial: false, pop: true } as const;
  navigationRef.navigate('Main', { screen: 'Profile', params }, { pop: true });
}

function showOutcome(result: AddTitleToGoalResult, isFilm: boolean, title: string): void {
  if (result.incompatible) {
    // A watch-time goal takes no titles at all, and is neither for films nor for series.
    const message = result.goalMedia
      ? t(`goals.addToGoal.${isFilm ? 'mismatchShowGoal' : 'mismatchMovieGoal'}`)
      : t('goals.addToGoal.autoCounts', { title });
    return showDialog(
      t(result.goalMedia ? 'goals.addToGoal.mismatchTitle' : 'goals.addToGoal.title'),
      message,
    );
  }
  if (!result.ok) return showDialog(t('goals.addToGoal.title'), t('goals.addToGoal.addFailed'));
  if (result.alreadyIn) {
    return showDialog(t('goals.addToGoal.alreadyInTitle'), t('goals.addToGoal.alreadyInBody'));
  }
  const created = isFilm ? 'createdMovie' : 'createdShow';
  const outcome = result.created ? created : result.autoCounts ? 'autoCounts' : 'added';
  showDialog(t('goals.addToGoal.addedTitle'), t(`goals.addToGoal.${outcome}`, { title }), [
    { text: t('goals.addToGoal.viewGoal'), onPress: openGoalHome },
    { text: t('goals.addToGoal.ok'), style: 'cancel' },
  ]);
}

/** Adds a page's title to the weekly goal and says what came of it. Never rejects. */
export async function addToGoal(entry: GoalEntry, page: PageTitle): Promise<void> {
  const isSameUser = captureUser();
  const title = entry.title || page.title;
  try {
    const result = await addTitleToGoal({
      tmdb_id: entry.tmdb_id ?? page.tmdbId,
      media_type: page.mediaType,
      title,
      poster_path: entry.poster_path ?? page.posterPath,
    });
    if (!isSameUser()) return;
    showOutcome(result, page.mediaType === 'movie', title || t('goals.addToGoal.thisTitle'));
  } catch (error) {
    logWarning('[goals] adding a title failed:', error);
    const message = errorMessage(error) || t('goals.addToGoal.updateFailed');
    if (isSameUser()) showDialog(t('goals.addToGoal.title'), message);
  }
}
