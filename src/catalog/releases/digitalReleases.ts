import { supabase } from '@/core/backend/supabase';
import { DAY_MS, utcDate } from '@/core/values/calendarDay';

import { fetchMovieScoresByTmdbIds, mergeMovieScores } from './movieScores';
import { flattenRelease, TRUSTED_MATCH } from './releaseRows';

/** IMDb votes that make a film trend on their own. */
const TREND_MIN_VOTES = 3000;
/** Fewer votes are enough together with a high rating. */
const TREND_ALT_MIN_VOTES = 1000;
const TREND_ALT_MIN_RATING = 7;
export const TREND_RECENT_DAYS = 60;
const BLOCKED_DIGITAL_TMDB_IDS = [1368337];
const TRENDING_COUNT_SCAN_LIMIT = 500;

const DIGITAL_RELEASE_COLUMNS =
  'id, tmdb_id, release_date, release_type, provider, country, movies!inner(title, poster_path, backdrop_path, release_date, imdb_rating, imdb_votes, age_rating)';
const TRENDING_FILM = `imdb_votes.gte.${TREND_MIN_VOTES},and(imdb_votes.gte.${TREND_ALT_MIN_VOTES},imdb_rating.gte.${TREND_ALT_MIN_RATING})`;

/** One release for home viewing, with its film. `release_date` is the digital date. */
export type DigitalReleaseRow = Awaited<ReturnType<typeof getDigitalReleases>>['items'][number];

/**
 * What is out by now, as the catalogue also announces releases. The request leaves out the blocked films: a page that
 * lacked one would end the paging.
 */
function selectReleases<Columns extends string>(columns: Columns) {
  return supabase
    .from('digital_releases')
    .select(columns)
    .or(TRUSTED_MATCH)
    .or(`release_date.is.null,release_date.lte.${utcDate(new Date())}`)
    .not('tmdb_id', 'in', `(${BLOCKED_DIGITAL_TMDB_IDS.join(',')})`);
}

function selectTrending<Columns extends string>(columns: Columns, sinceDays: number | null) {
  const query = selectReleases(columns).or(TRENDING_FILM, { referencedTable: 'movies' });
  if (sinceDays === null) return query;
  const since = utcDate(new Date(Date.now() - sinceDays * DAY_MS));
  return query.gte('release_date', since);
}

/** A page of the catalogue with critic scores, newest first. Throws the backend's errors. */
export async function getDigitalReleases({ limit = 30, offset = 0 } = {}) {
  const { data } = await selectReleases(DIGITAL_RELEASE_COLUMNS)
    .order('release_date', { ascending: false, nullsFirst: false })
    .order('created_at', { ascending: false })
    // A feed inserts many rows at one instant; without a unique key pages could overlap.
    .order('id')
    .range(offset, offset + limit - 1)
    .throwOnError();
  const rows = data.map(flattenRelease);
  const scores = await fetchMovieScoresByTmdbIds(rows.map((row) => row.tmdb_id));
  const items = mergeMovieScores(rows, scores);
  return { items, total: offset + items.length, hasMore: items.length === limit };
}

/** The trending releases that were added last, without critic scores. Throws the backend's errors. */
export async function getTrendingDigitalReleases({
  limit = 10,
  sinceDays = null,
}: { limit?: number; sinceDays?: number | null } = {}): Promise<DigitalReleaseRow[]> {
  const { data } = await selectTrending(DIGITAL_RELEASE_COLUMNS, sinceDays)
    .order('created_at', { ascending: false })
    .order('release_date', { ascending: false, nullsFirst: false })
    .limit(limit)
    .throwOnError();
  return data.map(flattenRelease);
}

/** How many distinct trending films came out within the window. Throws the backend's errors. */
export async function getTrendingDigitalCount({ sinceDays = TREND_RECENT_DAYS } = {}) {
  const { data } = await selectTrending('tmdb_id, movies!inner(imdb_rating, imdb_votes)', sinceDays)
    .limit(TRENDING_COUNT_SCAN_LIMIT)
    .throwOnError();
  return new Set(data.map((release) => release.tmdb_id)).size;
}
