import { bumpEpoch } from '@/core/epochs';
import { supabase } from '@/core/supabase';
import { alertFailure, askToConfirm } from '@/detail/alerts';
import { translate } from '@/i18n/i18n';

import { addToLibrary, askWhen, persistExisting, updateRow } from './exploreRow';
import { type ExplorePage, logStep, shownKeys, titleOf } from './exploreState';

/** "Start Now"; ticks that wait on the page come along. */
export async function startWatchingLater(page: ExplorePage): Promise<void> {
  const state = page.get();
  const isStarted = state.row
    ? await updateRow(page, { status: 'watching', last_progress_at: new Date().toISOString() })
    : await addToLibrary(page, { intentStatus: 'watching', watchedKeys: shownKeys(state) });
  if (isStarted) logStep(page, 'start');
}

export async function toggleFavorite(page: ExplorePage): Promise<void> {
  const state = page.get();
  const { row } = state;
  if (!row) {
    const watchedKeys = shownKeys(state);
    await addToLibrary(page, { intentStatus: 'planned', watchedKeys, favorite: true });
    return;
  }
  const is_favorite = !row.is_favorite;
  page.set({ row: { ...row, is_favorite } });
  await updateRow(page, { is_favorite }, 'updateFavorite');
}

/** A film's "Watched"; on a film already seen it takes the mark back. */
export async function markMovieWatched(page: ExplorePage): Promise<void> {
  const { row, watchDateQuestion } = page.get();
  if (watchDateQuestion) return;
  if (row) {
    const keys = row.watched_count > 0 ? [] : ['watched'];
    const isStored = await persistExisting(page, () => keys, row.watched_episodes);
    if (isStored && keys.length) logStep(page, 'finished');
    return;
  }
  const dateOpts = await askWhen(page);
  if (dateOpts && (await addToLibrary(page, { intentStatus: 'completed', dateOpts }))) {
    logStep(page, 'finished');
  }
}

async function setTrackingStatus(page: ExplorePage, status: 'on_hold' | 'dropped'): Promise<void> {
  const { row } = page.get();
  if (!row) return;
  page.set({ row: { ...row, status } });
  if (await updateRow(page, { status })) logStep(page, status);
}

/** A title without a name is "Untitled" in questions. */
const named = (page: ExplorePage) => ({
  title: titleOf(page.get()) ?? translate('exploreDetail.untitled'),
});

export function setOnHold(page: ExplorePage): void {
  if (!page.get().row) return;
  askToConfirm(
    translate('exploreDetail.alerts.onHoldTitle'),
    translate('exploreDetail.alerts.onHoldBody', named(page)),
    {
      text: translate('exploreDetail.alerts.onHoldConfirm'),
      onPress: () => void setTrackingStatus(page, 'on_hold'),
    },
  );
}

export function stopWatching(page: ExplorePage): void {
  if (!page.get().row) return;
  askToConfirm(
    translate('exploreDetail.alerts.stopWatchingTitle'),
    translate('exploreDetail.alerts.stopWatchingBody', named(page)),
    {
      text: translate('exploreDetail.alerts.stopWatchingConfirm'),
      style: 'destructive',
      onPress: () => void setTrackingStatus(page, 'dropped'),
    },
  );
}

async function remove(page: ExplorePage, id: string): Promise<void> {
  logStep(page, 'remove');
  try {
    await page.inTurn(async () => {
      await supabase.from('watchlist').delete().eq('id', id).throwOnError();
    });
    bumpEpoch('watchlist');
    page.set({ row: null, waiting: [] });
  } catch {
    alertFailure('update');
  }
}

/** Deletes the title from the library, once the member has confirmed it. */
export function confirmRemove(page: ExplorePage): void {
  const id = page.get().row?.id;
  if (!id) return;
  askToConfirm(
    translate('showDetail.alerts.removeShowTitle'),
    translate('showDetail.alerts.removeShowBody', named(page)),
    {
      text: translate('showDetail.alerts.removeConfirm'),
      style: 'destructive',
      onPress: () => void remove(page, id),
    },
  );
}
