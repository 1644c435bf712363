import { fetchVondrelScore } from '@/catalog/communityScore';
import { fetchTitleSocialCounts } from '@/catalog/socialCounts';
import type { MediaType } from '@/core/backend/database';
import type { GateOptions } from '@/core/loading/freshness';
import { useFocusLoad } from '@/core/loading/useFocusLoad';
import { HOUR_MS } from '@/core/values/calendarDay';

const GATE: GateOptions = {
  ttlMs: HOUR_MS,
  domains: ['ratings', 'comments', 'lists', 'watchlist', 'goal_titles'],
};

/** The members' score and counts of a title. They follow what the page and its sheets write. */
export function useTitleFigures(tmdbId: number, mediaType: MediaType) {
  const { data } = useFocusLoad(
    ({ readParts }) => {
      const counts = fetchTitleSocialCounts(tmdbId, mediaType);
      return readParts({
        score: fetchVondrelScore(tmdbId, mediaType),
        counts,
        // Missing when the database function failed. As a failed part it makes the next focus ask again.
        watchers: counts.then(({ watchers }) => watchers ?? Promise.reject(new Error('unknown'))),
      });
    },
    {
      tag: '[DetailHero] figures failed:',
      key: [tmdbId, mediaType],
      gate: GATE,
      followsWrites: true,
      // Without that function only some of the counts are known.
      merge: (shown, loaded) => ({ ...loaded, counts: { ...shown.counts, ...loaded.counts } }),
    },
  );
  return { score: data?.score, counts: data?.counts };
}
