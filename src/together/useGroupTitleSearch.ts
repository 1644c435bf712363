import type { TmdbSearchResult } from '@/catalog/tmdbRecords';
import { searchTitlesForGroup } from '@/catalog/tmdbSearch';
import { useDebouncedSearch } from '@/core/loading/useDebouncedSearch';

import type { GroupRecord } from './service/groupRecords';
import { filterTitlesForGroup, groupSearchMode } from './service/groupRules';

const NO_RESULTS: TmdbSearchResult[] = [];

/** Searches for titles that fit a group. Without a group nothing is searched. */
export function useGroupTitleSearch(
  group: Partial<GroupRecord> | null | undefined,
  query: string,
  limit = 20,
) {
  const mode = groupSearchMode(group);
  return useDebouncedSearch(
    query,
    async (text) =>
      filterTitlesForGroup(group, await searchTitlesForGroup(text, mode)).slice(0, limit),
    {
      tag: '[together] title search failed:',
      key: mode,
      enabled: Boolean(group),
      initial: NO_RESULTS,
      delayMs: 280,
      // Two characters as typed: a space after a one-letter title searches for it.
      minLength: query.length >= 2 ? 1 : 2,
    },
  );
}
