import { bumpEpoch } from '@/core/epochs';
import { supabase } from '@/core/supabase';
import { alertFailure, askToConfirm } from '@/detail/alerts';
import { displayTitle } from '@/detail/titleRecord';
import { translate } from '@/i18n/i18n';
import type { LibraryPatch } from '@/tracking/libraryRow';

import { logStep } from './logStep';
import { adoptRow, forgetUnsaved, shownRow, writeRow } from './rowWrites';
import type { TitlePageStore } from './titleState';

/** A favourite keeps its row, but no progress. */
const NO_PROGRESS = {
  status: null,
  watched_episodes: [],
  watched_count: 0,
  rewatch_episodes: [],
  rewatch_count: 0,
  last_watched_season: null,
  last_watched_episode: null,
  last_watched_episode_name: null,
  up_next_season: null,
  up_next_episode: null,
  up_next_episode_name: null,
  up_next_remaining: null,
} satisfies LibraryPatch;

async function deleteRow(page: TitlePageStore): Promise<void> {
  const { id } = page.get().row;
  if (id) await supabase.from('watchlist').delete().eq('id', id).throwOnError();
  bumpEpoch('watchlist');
}

function shownTitle(page: TitlePageStore): string {
  return displayTitle(page.get()) ?? translate('showDetail.alerts.thisTitle');
}

/** Takes all progress back, once the member has confirmed it. */
export function resetProgress(page: TitlePageStore): void {
  if (!shownRow(page).id) return;
  const reset = async () => {
    logStep(page, 'reset');
    try {
      await page.inTurn(async () => {
        if (!(await writeRow(page, (stored) => (stored?.is_favorite ? NO_PROGRESS : null)))) {
          await deleteRow(page);
          adoptRow(page, {});
        }
        forgetUnsaved(page);
      });
    } catch {
      alertFailure('resetError');
    }
  };
  askToConfirm(
    translate('showDetail.alerts.resetTitle'),
    translate('showDetail.alerts.resetBody', { title: shownTitle(page) }),
    { text: translate('showDetail.alerts.resetConfirm'), style: 'destructive', onPress: reset },
  );
}

/** Deletes the title from the library, once the member has confirmed it, and then leaves the page. */
export function removeShow(page: TitlePageStore, leave: () => void): void {
  const remove = async () => {
    logStep(page, 'remove');
    try {
      await page.inTurn(() => deleteRow(page));
      leave();
    } catch {
      alertFailure('update');
    }
  };
  askToConfirm(
    translate('showDetail.alerts.removeShowTitle'),
    translate('showDetail.alerts.removeShowBody', { title: shownTitle(page) }),
    { text: translate('showDetail.alerts.removeConfirm'), style: 'destructive', onPress: remove },
  );
}
