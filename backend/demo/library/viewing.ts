import type { NewRow } from '@/core/backend/database';

import { keyOf, nameOf, progressColumns } from './progress.ts';
import { genreNames, showFields } from './showFields.ts';
import { dayOf } from '../catalogue/days.ts';
import type { AnyTitle } from '../catalogue/lists.ts';
import { hash } from '../catalogue/random.ts';
import { availableFrom, regularEpisodes } from '../catalogue/schedule.ts';
import type { Episode, Film, Series } from '../catalogue/types.ts';
import { memberId, uuid } from '../ids.ts';
import { daysAgo } from '../moments.ts';

type Row = NewRow<'watchlist'>;
type Watch = NewRow<'watch_log'>;

/** So many episodes in a row, watched from one day to another; days count back from the start. */
export type Run = [count: number, first: number, last: number];

/** How far a member is with a series; the app's rules fill in the rest of the library row. */
export type SeriesViewing = {
  series: Series;
  runs?: Run[];
  /** The episodes seen again in the running rewatch pass. */
  again?: Run[];
  /** The member does not remember when. */
  undated?: boolean;
  /** Days before the start; else a few days before the first episode. */
  added?: number;
  /** Overrides for the derived columns. */
  columns?: Partial<Row>;
};

export type FilmViewing = {
  film: Film;
  /** Days before the start on which it was seen, the first time first. */
  seen?: number[];
  undated?: boolean;
  added?: number;
  columns?: Partial<Row>;
};

/** A library row and its part of the watch log. */
export type Entry = { row: Row; log: Watch[] };

/** Days between adding a title and starting it. */
const HESITATION = 3;
const SETTLED = 200;

export function entryId(member: string, { mediaType, id }: Pick<AnyTitle, 'mediaType' | 'id'>) {
  return uuid('library', member, mediaType, id);
}

export function seriesEntry(member: string, viewing: SeriesViewing, start: Date): Entry {
  const { series, runs = [], again = [], undated = false, columns = {} } = viewing;
  const episodes = regularEpisodes(series);
  const watched = watches(series, episodes, runs, start);
  const rewatched = watches(series, episodes, again, start);
  const first = watched[0];
  const row: Row = {
    ...rowStart(member, series, viewing.added ?? (first?.days ?? SETTLED) + HESITATION, start),
    ...showFields(series, start).columns,
    ...progressColumns(
      series,
      watched.map(({ episode }) => episode),
      rewatched.map(({ episode }) => episode),
      start,
    ),
    last_progress_at: [...watched, ...rewatched].at(-1)?.at ?? null,
    completed_at: rewatched.length ? (watched.at(-1)?.at ?? null) : null,
    ...columns,
  };
  const log = [
    ...watched.map((watch) => ({ ...watch, isRewatch: false })),
    ...rewatched.map((watch) => ({ ...watch, isRewatch: true })),
  ].map(({ episode, at, isRewatch }): Watch => ({
    ...watchStart(row, `${keyOf(episode)}${isRewatch ? ' again' : ''}`),
    season: episode.season,
    episode: episode.number,
    episode_name: nameOf(series, episode),
    is_rewatch: isRewatch,
    minutes: row.episode_runtime ?? null,
    watched_at: undated ? null : at,
  }));
  return { row, log };
}

export function filmEntry(member: string, viewing: FilmViewing, start: Date): Entry {
  const { film, seen = [], undated = false, columns = {} } = viewing;
  const at = seen.map((days) => daysAgo(start, days, hash(member, film.id) % 150));
  const row: Row = {
    ...rowStart(member, film, viewing.added ?? (seen[0] ?? SETTLED) + HESITATION, start),
    status: seen.length ? 'completed' : 'planned',
    total_episodes: 1,
    watched_count: seen.length ? 1 : 0,
    rewatch_count: Math.max(0, seen.length - 1),
    last_progress_at: at.at(-1) ?? null,
    completed_at: at[0] ?? null,
    release_date: film.releaseDate,
    runtime: film.runtime,
    genres: genreNames(film),
    original_title: film.originalName,
    original_language: film.language,
    ...columns,
  };
  const log = at.map((time, index): Watch => ({
    ...watchStart(row, `film ${index}`),
    season: null,
    episode: null,
    episode_name: null,
    is_rewatch: index > 0,
    minutes: row.runtime ?? null,
    watched_at: undated ? null : time,
  }));
  return { row, log };
}

type Watched = { episode: Episode; days: number; at: string };

/** Gives each episode its day and time, but none before it came out. */
function watches(series: Series, episodes: Episode[], runs: Run[], start: Date): Watched[] {
  const today = dayOf(start);
  const days = runs.flatMap(([count, first, last]) =>
    Array.from({ length: count }, (_, index) =>
      Math.round(first + ((last - first) * index) / Math.max(1, count - 1)),
    ),
  );
  // A season ticked all at once has one timestamp.
  const atOnce = new Set(
    runs.flatMap(([count, first, last]) => (count > 3 && first === last ? [first] : [])),
  );
  let before = { day: 0, sameDay: 0 };
  return days.map((planned, index) => {
    const episode = episodes[index]!;
    const outFor = today - dayOf(new Date(availableFrom(episode)));
    const day = Math.max(1, Math.min(planned, outFor - 1));
    before = { day, sameDay: day === before.day ? before.sameDay + 1 : 0 };
    const minutes = (hash('evening', series.id) % 60) + (atOnce.has(day) ? 0 : before.sameDay * 25);
    return { episode, days: day, at: daysAgo(start, day, minutes) };
  });
}

function rowStart(member: string, title: AnyTitle, added: number, start: Date) {
  return {
    id: entryId(member, title),
    user_id: memberId(member),
    tmdb_id: title.id,
    media_type: title.mediaType,
    title: title.name,
    poster_path: title.posterPath,
    created_at: daysAgo(start, added, hash('added', member, title.id) % 150),
  };
}

function watchStart(row: Row, key: string) {
  return {
    id: uuid('watch', row.id!, key),
    user_id: row.user_id,
    watchlist_id: row.id,
    tmdb_id: row.tmdb_id,
    media_type: row.media_type,
    title: row.title,
    poster_path: row.poster_path,
  };
}
