import type { CsvRow } from '@/importers/files/csv';
import { splitNameAndYear } from '@/importers/tvtime/titleKeys';
import type { TvTimeExport } from '@/importers/tvtime/types';

import { WATCH_KEY_PREFIX } from './history';

export function emptyExport(): TvTimeExport {
  return {
    mainRows: null,
    mainFileName: null,
    historyMap: new Map(),
    trackingParsedForLog: null,
    movieRows: [],
    lists: [],
    comments: [],
  };
}

export function mainRow(title: string, seen: number, isFollowed: boolean): CsvRow {
  return {
    tv_show_name: title,
    nb_episodes_seen: String(seen),
    is_followed: isFollowed ? '1' : '0',
  };
}

export function filmRow(title: string, isWatched: boolean, stamp: string, year: string): CsvRow {
  return {
    movie_name: title,
    entity_type: 'movie',
    type: isWatched ? 'watch' : 'towatch',
    created_at: stamp,
    release_date: year && `${year}-01-01 00:00:00`,
  };
}

const NO_RELEASE_DATE = '0001-01-01 00:00:00';

/** The year of a film row, from its release date or the end of its name. */
export function releaseYear({ movie_name: name = '', release_date: released }: CsvRow) {
  if (released && released !== NO_RELEASE_DATE) return released.slice(0, 4);
  return splitNameAndYear(name).year;
}

export type EpisodeWatch = {
  season: number;
  episode: number;
  stamp: string;
  tvdbId: number | null;
};

export function trackingRow(
  keyParts: (string | number)[],
  title: string,
  watch: EpisodeWatch,
): CsvRow {
  return {
    key: WATCH_KEY_PREFIX + keyParts.join('-'),
    series_name: title,
    tv_show_name: title,
    season_number: String(watch.season),
    episode_number: String(watch.episode),
    created_at: watch.stamp,
    s_id: String(watch.tvdbId ?? ''),
  };
}
