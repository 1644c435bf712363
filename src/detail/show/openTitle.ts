import { getFeaturedVideosForTitle } from '@/catalog/featuredVideos';
import { bumpEpoch } from '@/core/epochs';
import { logWarning } from '@/core/log';
import { recordContentView } from '@/core/pageViews';
import { supabase } from '@/core/supabase';
import { loadCatalogue } from '@/detail/catalogueState';
import { findLibraryRow } from '@/detail/findLibraryRow';
import { fetchTitleNews } from '@/detail/news/titleNews';
import { displayTitle, posterPathOf } from '@/detail/titleRecord';
import { getFeedbackPromptEnabled } from '@/tracking/activity/promptFlags';
import { getCategoryPreferences } from '@/tracking/displayPreferences';
import type { LibraryPatch } from '@/tracking/libraryRow';
import { changeProgress } from '@/tracking/progressWrites';
import { yearOf } from '@/tracking/seriesFields';

import { type Catalogue, catalogueFacts, healedRow } from './healedRow';
import { adoptRow, forgetUnsaved } from './rowWrites';
import { getFilimoAvailability } from './streamingAvailability';
import type { TitlePageStore } from './titleState';

async function writeHealedRow(id: string, catalogue: Catalogue): Promise<LibraryPatch | null> {
  let isRead = false;
  try {
    return await changeProgress<LibraryPatch>(id, (stored) => {
      isRead = true;
      return healedRow(stored, catalogue);
    });
  } catch (error) {
    if (isRead) throw error;
  }
  // Without the row's ticks nothing may be said of the member's progress.
  const facts = catalogueFacts(catalogue);
  await supabase.from('watchlist').update(facts).eq('id', id).throwOnError();
  return facts;
}

/** Brings the library row in line with what TMDB tells today. */
export async function healLibraryRow(page: TitlePageStore): Promise<void> {
  const { details, seasons, record } = page.get();
  const { id } = record;
  if (!id || !details) return;
  await page.inTurn(async () => {
    try {
      const written = await writeHealedRow(id, { details, seasons });
      const { row } = page.get();
      if (written?.status && row.id === id) {
        page.set({ row: { ...row, status: written.status as typeof row.status } });
      }
      bumpEpoch('watchlist');
    } catch (error) {
      logWarning('[ShowDetail] catalog heal failed:', error);
    }
  });
}

async function loadDetails(page: TitlePageStore, isOpen: () => boolean): Promise<void> {
  const isSeries = page.get().mediaType === 'tv';
  const isLoaded = await loadCatalogue(page, isSeries ? 'loadSeasons' : 'loadMovie', isOpen);
  if (isLoaded && isSeries) await healLibraryRow(page);
}

async function loadVideos(page: TitlePageStore): Promise<void> {
  const { tmdbId, mediaType } = page.get();
  try {
    page.set({ featuredVideos: await getFeaturedVideosForTitle(tmdbId, mediaType) });
  } catch (error) {
    logWarning('[ShowDetail] featured videos lookup failed:', error);
  }
}

async function loadNews(page: TitlePageStore): Promise<void> {
  const newsPosts = await fetchTitleNews(page.get()).catch(() => []);
  page.set({ newsPosts });
}

async function loadPreferences(page: TitlePageStore): Promise<void> {
  const [prompt, preferences] = await Promise.all([
    getFeedbackPromptEnabled(),
    getCategoryPreferences().catch(() => null),
  ]);
  if (prompt.success) page.set({ isPromptEnabled: prompt.data });
  if (preferences) page.set({ unlockAllEpisodes: preferences.unlock_all_episodes });
}

/** Fills the page; each part arrives when it does, and none waits for another. */
export function openTitle(page: TitlePageStore, isOpen: () => boolean): void {
  void loadDetails(page, isOpen);
  void loadVideos(page);
  void loadNews(page);
  void loadPreferences(page);
}

/** Reads the library row as it is stored now, whichever screen or device wrote it. */
export async function readLibraryRow(
  page: TitlePageStore,
  isWanted: () => boolean = () => true,
): Promise<void> {
  await page.inTurn(async () => {
    try {
      const row = await findLibraryRow(page.get());
      if (isWanted()) {
        adoptRow(page, row ?? {});
        forgetUnsaved(page);
      }
    } catch {
      // The page keeps what it has.
    }
    page.set({ isResolving: false });
  });
}

/** Asks whether the streaming service has the title; the answer counts while the question is the same. */
export async function loadAvailability(
  page: TitlePageStore,
  isWanted: () => boolean,
): Promise<void> {
  const state = page.get();
  const { details, tmdbId, mediaType } = state;
  const date = details?.first_air_date || details?.release_date;
  const availability = await getFilimoAvailability({
    tmdbId,
    mediaType,
    titleFa: displayTitle(state),
    year: yearOf(date),
  });
  if (isWanted()) page.set({ availability });
}

/** Counts a view of the title under the best name known. */
export function countView(page: TitlePageStore): void {
  const { record, details, tmdbId, mediaType } = page.get();
  const title = record.title || details?.name || details?.title;
  recordContentView(mediaType, tmdbId, title, posterPathOf({ record, details }));
}
