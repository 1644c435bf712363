import { applyTvDetailsAirOverrides } from '@/catalog/airOverrides';
import { getCategoryPreferences } from '@/core/account/displayPreferences';
import { logWarning } from '@/core/log';
import { recordContentView } from '@/core/pageViews';
import { loadCatalogue } from '@/detail/catalogueState';
import { posterPathOf } from '@/detail/titleRecord';
import { getFeedbackPromptEnabled } from '@/feedback/promptFlags';
import type { LibraryPatch } from '@/tracking/libraryRow';
import { updateLibraryRow } from '@/tracking/libraryWrites';
import { changeProgress } from '@/tracking/progressWrites';

import { type Catalogue, catalogueFacts, healedRow } from './healedRow';
import type { TitlePageStore } from './titleState';

async function writeHealedRow(id: string, catalogue: Catalogue): Promise<LibraryPatch | null> {
  const options = { isRepair: true } as const;
  let isRead = false;
  try {
    const { written } = await changeProgress(
      id,
      async (stored) => {
        isRead = true;
        // The page also opens without the admins' air dates, but the row has to have them.
        const details = await applyTvDetailsAirOverrides(stored.tmdb_id, catalogue.details);
        return healedRow(stored, { ...catalogue, details });
      },
      options,
    );
    return written;
  } catch (error) {
    if (isRead) throw error;
  }
  // Without the row's ticks only the catalogue's columns are safe to write.
  await updateLibraryRow(id, catalogueFacts(catalogue), options);
  return null;
}

/** Updates the library row from the fresh details. */
export async function healLibraryRow(page: TitlePageStore): Promise<void> {
  const { details, seasons, record } = page.get();
  const { id } = record;
  if (!id || !details) return;
  await page.enqueue(async () => {
    if (!page.isSameUser()) return;
    try {
      const status = (await writeHealedRow(id, { details, seasons }))?.status;
      const { row } = page.get();
      if (status && row.id === id) page.set({ row: { ...row, status } });
    } catch (error) {
      logWarning('[ShowDetail] catalog heal failed:', error);
    }
  });
}

export async function loadDetails(page: TitlePageStore): Promise<void> {
  await loadCatalogue(page);
  if (page.get().mediaType === 'tv') await healLibraryRow(page);
}

export async function loadPreferences(page: TitlePageStore): Promise<void> {
  const [prompt, preferences] = await Promise.all([
    getFeedbackPromptEnabled(),
    getCategoryPreferences().catch(() => null),
  ]);
  if (prompt.success) page.set({ isPromptEnabled: prompt.data });
  if (preferences) page.set({ unlockAllEpisodes: preferences.unlock_all_episodes });
}

/** Counts a view of the title under the best name known. */
export function countView(page: TitlePageStore): void {
  const { record, details, tmdbId, mediaType } = page.get();
  const title = record.title || details?.name || details?.title;
  recordContentView(mediaType, tmdbId, title, posterPathOf({ record, details }));
}
