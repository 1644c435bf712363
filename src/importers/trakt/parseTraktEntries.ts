import type { MediaType } from '@/core/backend/database';
import { type JsonRecord, recordOf } from '@/core/values/jsonValues';
import {
  baseName,
  type ImportFileEntry,
  MAX_INTEGER,
  parseRecords,
  positiveInt,
  readEntry,
  trimmedText,
} from '@/importers/files/entries';
import { inSlices } from '@/importers/files/inSlices';
import { laterIso, stampToIso } from '@/importers/files/stamps';

type Title = { tmdbId: number; title: string | null };
type Episode = { showTmdbId: number; showTitle: string | null; season: number; episode: number };
type Rating = { rating: number; ratedAt: string | null };
type Watch = { watchedAt: string | null };

type TraktShowMeta = Title & {
  airedEpisodes: number | null;
  plays: number | null;
  lastWatchedAt: string | null;
};

type TraktData = {
  movieRatings: (Title & Rating)[];
  showRatings: (Title & Rating)[];
  /** In file order, with repeats, like `watchedEpisodes`. */
  episodeRatings: (Episode & Rating)[];
  watchedMovies: (Title & Watch)[];
  watchedEpisodes: (Episode & Watch)[];
  showsMeta: TraktShowMeta[];
  watchlist: (Title & { mediaType: MediaType })[];
};

type TraktExportStats = ReturnType<typeof summarizeTrakt>;
export type TraktExport = TraktData & { stats: TraktExportStats };

/** More than 250 entries are split into numbered files. */
const FILE_KIND =
  /^(?:ratings-(?:movies|shows|episodes)|watched-(?:movies|shows|history)|lists-watchlist)/;

const kindOf = (entry: ImportFileEntry) => FILE_KIND.exec(baseName(entry.name).toLowerCase())?.[0];

export function entriesLookLikeTrakt(entries: ImportFileEntry[]): boolean {
  return entries.map(kindOf).some((kind) => kind && kind !== 'lists-watchlist');
}

const iso = (value: unknown) => stampToIso(trimmedText(value));

function intVal(value: unknown): number | null {
  const number = value === undefined ? NaN : Math.trunc(Number(trimmedText(value)));
  return Math.abs(number) <= MAX_INTEGER ? number : null;
}

function titleOf(value: unknown): Title | null {
  const { ids, title } = recordOf(value);
  const tmdbId = positiveInt(recordOf(ids).tmdb);
  return tmdbId ? { tmdbId, title: trimmedText(title) || null } : null;
}

function episodeOf(element: JsonRecord): Episode | null {
  const show = titleOf(element.show);
  const fields = recordOf(element.episode);
  const [season, episode] = [intVal(fields.season), intVal(fields.number)];
  if (!show || season === null || episode === null) return null;
  return { showTmdbId: show.tmdbId, showTitle: show.title, season, episode };
}

function ratingOf(element: JsonRecord): Rating | null {
  const rating = Math.round(Number(trimmedText(element.rating)));
  return rating >= 1 && rating <= 10 ? { rating, ratedAt: iso(element.rated_at) } : null;
}

/** One rating per key. A later one replaces the kept one only when its time shows that it is newer. */
export function latestRatings<Entry extends Rating>(
  entries: Entry[],
  keyOf: (entry: Entry) => string | number,
): Entry[] {
  const kept = new Map<string | number, Entry>();
  for (const entry of entries) {
    const earlier = kept.get(keyOf(entry));
    if (!earlier || (entry.ratedAt ?? '') > (earlier.ratedAt ?? '')) kept.set(keyOf(entry), entry);
  }
  return [...kept.values()];
}

function distinctWatchedShows(data: TraktData): number {
  return new Set([
    ...[...data.watchedEpisodes, ...data.episodeRatings].map((entry) => entry.showTmdbId),
    ...data.showRatings.map((show) => show.tmdbId),
    ...data.showsMeta.filter((show) => show.plays || show.airedEpisodes).map((show) => show.tmdbId),
  ]).size;
}

function summarizeTrakt(data: TraktData) {
  const counts = {
    ratedMovies: data.movieRatings.length,
    ratedShows: data.showRatings.length,
    ratedEpisodes: data.episodeRatings.length,
    watchedMovies: data.watchedMovies.length,
    watchedEpisodeEvents: data.watchedEpisodes.length,
    watchedShows: distinctWatchedShows(data),
    watchlist: data.watchlist.length,
  };
  const common =
    counts.ratedMovies + counts.ratedShows + counts.ratedEpisodes + counts.watchedMovies;
  return {
    ...counts,
    totalUnits: common + counts.watchedShows,
    hasAnything: common + counts.watchedEpisodeEvents + counts.watchlist > 0,
  };
}

/** Gathers an export's files. Unreadable files and entries without a TMDB id are left out. */
export async function parseTraktEntries(entries: ImportFileEntry[]): Promise<TraktExport> {
  const movieRatings: TraktData['movieRatings'] = [];
  const showRatings: TraktData['showRatings'] = [];
  const episodeRatings: TraktData['episodeRatings'] = [];
  const watchedEpisodes: TraktData['watchedEpisodes'] = [];
  const films = new Map<number, Title & Watch>();
  const shows = new Map<number, TraktShowMeta>();
  const watchlist = new Map<string, TraktData['watchlist'][number]>();

  function noteShow({ tmdbId, title }: Title): TraktShowMeta {
    const meta = shows.get(tmdbId) ?? {
      tmdbId,
      title,
      airedEpisodes: null,
      plays: null,
      lastWatchedAt: null,
    };
    meta.title ??= title;
    shows.set(tmdbId, meta);
    return meta;
  }

  function noteFilm({ tmdbId, title }: Title, time: unknown): void {
    const kept = films.get(tmdbId);
    films.set(tmdbId, {
      tmdbId,
      title: kept?.title ?? title,
      watchedAt: laterIso(kept?.watchedAt, iso(time)),
    });
  }

  function read(kind: string, element: JsonRecord): void {
    const type = trimmedText(element.type).toLowerCase();
    const [film, show] = [titleOf(element.movie), titleOf(element.show)];
    const [episode, rating] = [episodeOf(element), ratingOf(element)];
    if (kind === 'ratings-movies' && film && rating) {
      movieRatings.push({ ...film, ...rating });
    } else if (kind === 'ratings-shows' && show && rating) {
      noteShow(show);
      showRatings.push({ ...show, ...rating });
    } else if (
      kind === 'ratings-episodes' &&
      show &&
      rating &&
      (episode?.season || episode?.episode)
    ) {
      noteShow(show);
      episodeRatings.push({ ...episode, ...rating });
    } else if (kind === 'watched-movies' && film) {
      noteFilm(film, element.last_watched_at);
    } else if (kind === 'watched-shows' && show) {
      const meta = noteShow(show);
      meta.airedEpisodes = intVal(recordOf(element.show).aired_episodes) ?? meta.airedEpisodes;
      meta.plays = intVal(element.plays) ?? meta.plays;
      meta.lastWatchedAt = laterIso(meta.lastWatchedAt, iso(element.last_watched_at));
    } else if (kind === 'watched-history' && type === 'movie' && film) {
      noteFilm(film, element.watched_at);
    } else if (kind === 'watched-history' && type === 'episode' && show && episode) {
      noteShow(show);
      watchedEpisodes.push({ ...episode, watchedAt: iso(element.watched_at) });
    } else if (kind === 'lists-watchlist') {
      const title = (type === 'movie' && film) || (type === 'show' && show);
      if (!title || watchlist.has(type + title.tmdbId)) return;
      watchlist.set(type + title.tmdbId, { ...title, mediaType: type === 'show' ? 'tv' : 'movie' });
    }
  }

  for (const entry of entries) {
    const kind = /\.json$/i.test(entry.name) && kindOf(entry);
    if (kind)
      await inSlices(parseRecords(await readEntry(entry)), (element) => read(kind, element));
  }

  const data = {
    movieRatings: latestRatings(movieRatings, (film) => film.tmdbId),
    showRatings: latestRatings(showRatings, (show) => show.tmdbId),
    episodeRatings,
    watchedMovies: [...films.values()],
    watchedEpisodes,
    showsMeta: [...shows.values()],
    watchlist: [...watchlist.values()],
  };
  return { ...data, stats: summarizeTrakt(data) };
}
