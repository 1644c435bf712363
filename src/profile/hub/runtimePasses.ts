import { getMovieDetails, getTvShowDetails } from '@/catalog/tmdb';
import { captureUser } from '@/core/account/userChange';
import { pause } from '@/core/async/pause';
import { chunk } from '@/core/backend/bulkReads';
import type { MediaType } from '@/core/backend/database';
import { supabase } from '@/core/backend/supabase';
import { logWarning } from '@/core/log';
import { getTopNetworks } from '@/social/profile/topNetworks';
import { updateLibraryRow } from '@/tracking/libraryWrites';
import { episodeMinutes } from '@/tracking/seriesFields';

import { getWatchTimeStats } from './profileStats';

type Title = { id: string; tmdb_id: number };
type Pass = { mediaType: MediaType; column: string; fill: (title: Title) => Promise<void> };

const ROWS_PER_PASS = 40;
const BATCH_SIZE = 5;
const BATCH_PAUSE_MS = 150;
const DEFAULT_EPISODE_MINUTES = 42;
const DEFAULT_FILM_MINUTES = 114;
const QUIET = { isRepair: true, bump: false };

const runningFor = new Set<string>();

/** Resolves to whether a row was filled. A row that fails is left for a later pass. */
async function runPass(userId: string, { mediaType, column, fill }: Pass, isStale: () => boolean) {
  const { data } = await supabase
    .from('watchlist')
    .select('id, tmdb_id')
    .match({ user_id: userId, media_type: mediaType })
    .is(column, null)
    .limit(ROWS_PER_PASS);
  let hasFilled = false;
  for (const batch of chunk(data ?? [], BATCH_SIZE)) {
    if (isStale()) break;
    const outcomes = await Promise.allSettled(batch.map(fill));
    hasFilled ||= outcomes.some(({ status }) => status === 'fulfilled');
    await pause(BATCH_PAUSE_MS);
  }
  return hasFilled;
}

function backfillEpisodeRuntimes(userId: string, isStale: () => boolean) {
  async function fill({ id, tmdb_id }: Title) {
    const minutes = episodeMinutes(await getTvShowDetails(tmdb_id));
    await updateLibraryRow(id, { episode_runtime: minutes || DEFAULT_EPISODE_MINUTES }, QUIET);
  }
  return runPass(userId, { mediaType: 'tv', column: 'episode_runtime', fill }, isStale);
}

function backfillMovieRuntimes(userId: string, isStale: () => boolean) {
  async function fill({ id, tmdb_id }: Title) {
    const { runtime } = await getMovieDetails(tmdb_id);
    await updateLibraryRow(id, { runtime: runtime || DEFAULT_FILM_MINUTES }, QUIET);
  }
  return runPass(userId, { mediaType: 'movie', column: 'runtime', fill }, isStale);
}

/** What a round changes: the backend also learns the networks of the titles whose details it fetches. */
async function readFigures(userId: string) {
  const [watchTime, networks] = await Promise.all([getWatchTimeStats(), getTopNetworks(userId)]);
  return { watchTime, networks };
}

/**
 * Fills in missing runtimes, in rounds of one series pass and one film pass. After each round that filled any,
 * it reads the figures that depend on them. A call while it runs does nothing. Leaving the screen stops only the
 * first round.
 */
export async function backfillRuntimes(
  userId: string,
  options: {
    hasLeft: () => boolean;
    onFilled: (figures: Awaited<ReturnType<typeof readFigures>>) => void;
  },
): Promise<void> {
  if (runningFor.has(userId)) return;
  runningFor.add(userId);
  const isSameUser = captureUser();
  try {
    for (let round = 0; isSameUser(); round += 1) {
      const isStale = () => !isSameUser() || (round === 0 && options.hasLeft());
      const filled = await Promise.all([
        backfillEpisodeRuntimes(userId, isStale),
        backfillMovieRuntimes(userId, isStale),
      ]);
      if (isStale() || !filled.includes(true)) return;
      const figures = await readFigures(userId);
      if (isSameUser()) options.onFilled(figures);
    }
  } catch (error) {
    logWarning('[Profile] filling in runtimes failed:', error);
  } finally {
    runningFor.delete(userId);
  }
}
