import { DAY_MS, utcDate } from '@/core/values/calendarDay';
import type { LibraryRow } from '@/tracking/libraryRow';

import type { Sql } from '../database/database.ts';
import { memberId } from '../demo/ids.ts';

type Series = Pick<
  LibraryRow,
  | 'tmdb_id'
  | 'title'
  | 'original_title'
  | 'total_episodes'
  | 'aired_episodes'
  | 'last_aired_at'
  | 'next_air_date'
  | 'show_status'
  | 'first_air_year'
  | 'network'
  | 'genres'
>;

const WEEK_MS = 7 * DAY_MS;

/** Weekly episodes around the dates that the library row knows. */
function episodesOf(series: Series) {
  const aired = series.aired_episodes ?? 0;
  const lastAt = Date.parse(series.last_aired_at ?? '2020-01-01');
  const nextAt = Date.parse(series.next_air_date ?? '') || lastAt + WEEK_MS;
  return Array.from({ length: series.total_episodes ?? 0 }, (_, index) => {
    const number = index + 1;
    const airsAt =
      number > aired
        ? nextAt + (number - aired - 1) * WEEK_MS
        : lastAt - (aired - number) * WEEK_MS;
    return {
      season_number: 1,
      episode_number: number,
      name: `Episode ${number}`,
      air_date: utcDate(new Date(airsAt)),
    };
  });
}

function detailsOf(series: Series) {
  const episodes = episodesOf(series);
  const aired = series.aired_episodes ?? 0;
  return {
    id: series.tmdb_id,
    name: series.title,
    original_name: series.original_title,
    original_language: 'en',
    status: series.show_status,
    type: 'Scripted',
    first_air_date: `${series.first_air_year}-01-01`,
    networks: [{ name: series.network }],
    genres: series.genres?.split(', ').map((name, id) => ({ id, name })),
    seasons: [{ season_number: 1, episode_count: episodes.length }],
    number_of_seasons: 1,
    last_episode_to_air: episodes[aired - 1] ?? null,
    next_episode_to_air: episodes[aired] ?? null,
    external_ids: {},
  };
}

/**
 * The catalogue's answers about the series that only the large member has. They are unknown to the demo
 * catalogue, and a repair of an unknown series costs nothing. Undefined for other paths.
 */
export async function largeCatalogue(database: Pick<Sql, 'query'>) {
  const { rows } = await database.query<Series>(
    `select tmdb_id, title, original_title, total_episodes, aired_episodes, last_aired_at::text,
       next_air_date::text, show_status, first_air_year, network, genres
     from public.watchlist where user_id = $1 and media_type = 'tv' and tmdb_id < 100000`,
    [memberId('large')],
  );
  const byId = new Map(rows.map((series) => [series.tmdb_id, series]));
  return (path: string): unknown => {
    const [, id, part] = /^\/tv\/(\d+)(?:\/(\w+))?/.exec(path) ?? [];
    const series = byId.get(Number(id));
    if (!series) return undefined;
    if (part === 'season') return { episodes: episodesOf(series) };
    return part ? {} : detailsOf(series);
  };
}
