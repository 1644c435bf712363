import { catalogLibraryKey } from '@/catalog/titleKey';
import { requireLocalUserId } from '@/core/account/currentUser';
import { readAllPages } from '@/core/backend/bulkReads';
import { supabase } from '@/core/backend/supabase';
import { useFocusLoad } from '@/core/loading/useFocusLoad';
import { useTranslation } from '@/i18n/useTranslation';
import { readBesideWrites } from '@/tracking/libraryChanges';
import { mergeTrackedKeys } from '@/tracking/trackedTitles';
import { usePlanToggle } from '@/tracking/usePlanToggle';
import type { ShowToast } from '@/ui/states/useToast';

/** Every tracked title, in any status. */
async function readOwnedKeys(): Promise<ReadonlySet<string>> {
  const userId = await requireLocalUserId();
  const rows = await readAllPages(
    (from, to) =>
      supabase
        .from('watchlist')
        .select('tmdb_id, media_type')
        .eq('user_id', userId)
        .not('status', 'is', null)
        .order('id')
        .range(from, to),
    { pagesAtOnce: 3 },
  );
  return new Set(rows.map((row) => catalogLibraryKey(row.media_type, row.tmdb_id)));
}

/** A slow read must not take back the mark of a title that was added meanwhile. */
const getOwnedKeys = () => readBesideWrites(readOwnedKeys, mergeTrackedKeys);

/** Marks the results that are in the library, and adds or removes one. */
export function useOwnedTitles(showToast: ShowToast) {
  const { t } = useTranslation();
  const plan = usePlanToggle(
    (outcome, title) => {
      if (outcome === 'alreadyInLibrary') {
        showToast(t('listDetail.planToWatch.alreadyInLibrary', { title }));
      }
    },
    { perTitle: true },
  );
  useFocusLoad(getOwnedKeys, {
    tag: '[Explore] library read failed:',
    gate: { ttlMs: 60_000, domains: ['watchlist'] },
    onLoad: (keys) => plan.setTrackedKeys(keys),
  });
  return plan;
}
