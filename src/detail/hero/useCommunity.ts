import { useEffect, useState } from 'react';

import { type CommunityScore, fetchVondrelScore } from '@/catalog/communityScore';
import { fetchTitleSocialCounts, type TitleSocialCounts } from '@/catalog/socialCounts';
import type { MediaType } from '@/core/database';
import { logWarning } from '@/core/log';

const NO_COUNTS: TitleSocialCounts = { watchers: 0, comments: 0, reviews: 0, lists: 0, goals: 0 };

/** What the members make of a title: their average score and how many have to do with it. */
export function useCommunity(tmdbId: number, mediaType: MediaType) {
  const [score, setScore] = useState<CommunityScore>({ score: null, voteCount: 0 });
  const [counts, setCounts] = useState(NO_COUNTS);

  useEffect(() => {
    let isWanted = true;
    fetchTitleSocialCounts(tmdbId, mediaType)
      .then((loaded) => isWanted && setCounts(loaded))
      .catch((error) => logWarning('[DetailHero] social counts failed:', error));
    void fetchVondrelScore(tmdbId, mediaType).then((loaded) => isWanted && setScore(loaded));
    return () => {
      isWanted = false;
    };
  }, [tmdbId, mediaType]);

  return { score, setScore, counts };
}
