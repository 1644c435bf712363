import { confirmRemoval } from '@/detail/alerts';
import { type OptimisticChange, shownRow, submitChange } from '@/detail/changeQueue';
import { deleteRow, removeFavorite, writeRow } from '@/detail/rowWrites';
import { translate } from '@/i18n/i18n';
import type { LibraryPatch } from '@/tracking/libraryRow';
import { confirmAction } from '@/ui/sheet/confirmAction';

import { addToLibrary, askWhen, changeTicks } from './exploreRow';
import { type ExplorePage, logStep, shownKeys, titleOf } from './exploreState';

/** Writes fields of the existing row. */
function updateRow(
  page: ExplorePage,
  patch: LibraryPatch,
  options: Partial<Pick<OptimisticChange, 'apply' | 'failure'>> = {},
): Promise<boolean> {
  const write = async () => (await writeRow(page, (stored) => stored && patch)) !== null;
  return submitChange(page, { write, failure: 'update', ...options });
}

/** "Start Now"; ticks made before the title was added come along. */
export async function startWatchingLater(page: ExplorePage): Promise<void> {
  const state = page.get();
  const isStarted = state.row.id
    ? await updateRow(page, { status: 'watching', last_progress_at: new Date().toISOString() })
    : await addToLibrary(page, { intentStatus: 'watching', watchedKeys: shownKeys(state) });
  if (isStarted) logStep(page, 'start');
}

export async function toggleFavorite(page: ExplorePage): Promise<void> {
  const row = shownRow(page);
  if (!row.id) {
    const watchedKeys = shownKeys(page.get());
    await addToLibrary(page, { intentStatus: 'planned', watchedKeys, favorite: true });
    return;
  }
  if (row.isFavorite) return removeFavorite(page);
  await updateRow(
    page,
    { is_favorite: true },
    { apply: (shown) => ({ ...shown, isFavorite: true }), failure: 'updateFavorite' },
  );
}

/** A film's "Watched"; on a film already seen it takes the mark back. */
export async function markMovieWatched(page: ExplorePage): Promise<void> {
  const state = page.get();
  if (state.watchDateQuestion) return;
  if (state.row.id) {
    const key = ['watched'];
    const isSeen = shownKeys(state).length > 0;
    const change = isSeen ? { add: [], remove: key } : { add: key, remove: [] };
    if ((await changeTicks(page, change)) && !isSeen) logStep(page, 'finished');
    return;
  }
  const dateOpts = await askWhen(page);
  if (dateOpts && (await addToLibrary(page, { intentStatus: 'completed', dateOpts }))) {
    logStep(page, 'finished');
  }
}

function shownTitle(page: ExplorePage): string {
  return titleOf(page.get()) ?? translate('exploreDetail.untitled');
}

/** Puts the title on hold or drops it, after asking. */
export async function setTrackingStatus(
  page: ExplorePage,
  status: 'on_hold' | 'dropped',
): Promise<void> {
  if (!page.get().row.id) return;
  const question = status === 'on_hold' ? 'onHold' : 'stopWatching';
  const isConfirmed = await confirmAction({
    title: translate(`exploreDetail.alerts.${question}Title`),
    message: translate(`exploreDetail.alerts.${question}Body`, { title: shownTitle(page) }),
    confirmLabel: translate(`exploreDetail.alerts.${question}Confirm`),
    destructive: status === 'dropped',
  });
  if (!isConfirmed) return;
  if (await updateRow(page, { status }, { apply: (row) => ({ ...row, status }) }))
    logStep(page, status);
}

/** Removes the title from the library, after asking. */
export async function confirmRemove(page: ExplorePage): Promise<void> {
  const { id: watchlist_id } = page.get().row;
  if (!watchlist_id || !(await confirmRemoval(shownTitle(page)))) return;
  if (!(await submitChange(page, { write: () => deleteRow(page), failure: 'update' }))) return;
  page.set({ localKeys: [] });
  logStep(page, 'remove', { watchlist_id });
}
