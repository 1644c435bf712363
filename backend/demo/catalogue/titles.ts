import { genreId, type GenreKey } from './genres.ts';
import { pick, pickSome, share } from './random.ts';
import { ratingsOf, tenths } from './ratings.ts';
import { storyOf } from './stories.ts';
import type { TitleRow } from './tables/rows.ts';
import type { Group, MediaType, Title } from './types.ts';

export type Place = { id: number; label: string; group: Group };

const COUNTRIES: Record<string, string> = {
  ...{ en: 'US', ja: 'JP', ko: 'KR', fr: 'FR', es: 'ES', fa: 'IR', de: 'DE' },
};

const POPULARITY: Partial<Record<Group, [number, number]>> = {
  'built-in': [80, 99],
  placed: [24, 70],
  'in-cinemas': [45, 97],
  digital: [28, 80],
  coming: [18, 62],
  running: [40, 92],
  older: [4, 46],
};

/** Netflix is listed more than once, as it has the most titles. */
const SERVICES = [8, 8, 8, 337, 9, 350, 1899, 15, 531, 283, 11, 192];

/** Everything that films and series share; the casts come later, when all titles are there. */
export function titleFields(
  row: TitleRow,
  place: Place,
  mediaType: MediaType,
  out: boolean,
): Title {
  const { id, group } = place;
  const key = `${mediaType}-${id}`;
  const genres = row.genres.split(' ') as GenreKey[];
  const language = row.language ?? 'en';
  const voteAverage = out ? tenths(5.7 + 3.1 * share('vote', key) ** 0.9) : 0;
  const [low, high] = POPULARITY[group] ?? [16, 66];
  return {
    ...place,
    name: row.name,
    nameFa: row.nameFa ?? null,
    originalName: row.original ?? row.name,
    language,
    countries: [row.country ?? COUNTRIES[language] ?? 'US'],
    genres,
    genreIds: genres.map((genre) => genreId(genre, mediaType)),
    ...storyOf(genres, key),
    popularity: row.popularity ?? tenths(low + (high - low) * share('popularity', key)),
    voteAverage,
    voteCount: out ? (row.votes ?? Math.round(60 * 90 ** share('votes', key))) : 0,
    certification: row.certification ?? certificationOf(genres, mediaType, Boolean(row.mood), key),
    imdbId: row.noImdb ? null : `tt9${id}`,
    tvdbId: id + 500_000,
    posterPath: row.noPictures ? null : picturePath('p', id, mediaType, 1),
    backdropPath: row.noPictures ? null : picturePath('b', id, mediaType, 1),
    providers: servicesOf(genres, language, key),
    mood: row.mood ?? null,
    ratings: out ? ratingsOf({ group, voteAverage, trending: Boolean(row.trending) }, key) : null,
    cast: [],
    crew: [],
  };
}

/** Of the two titles with one id the series' pictures count from 11. */
export function picturePath(
  kind: 'p' | 'b' | 'l',
  id: number,
  mediaType: MediaType,
  number: number,
): string {
  return `/${kind}-${id}-${id === 8_000_777 && mediaType === 'tv' ? number + 10 : number}.jpg`;
}

function servicesOf(genres: GenreKey[], language: string, key: string): number[] {
  const isAnime = language === 'ja' && genres.includes('animation');
  const count = 1 + Math.floor(share('services', key) * 3);
  return [...new Set([...(isAnime ? [283] : []), ...pickSome(SERVICES, count, 'service', key)])];
}

function certificationOf(
  genres: GenreKey[],
  mediaType: MediaType,
  isInPool: boolean,
  key: string,
): string {
  const film = mediaType === 'movie';
  if (genres.some((genre) => genre === 'family' || genre === 'animation')) {
    return film ? 'PG' : 'TV-PG';
  }
  const isGrim = genres.some((genre) => genre === 'horror' || genre === 'crime' || genre === 'war');
  // The pool keeps its one adults-only title of each kind.
  if (isGrim && !isInPool) return film ? 'R' : 'TV-MA';
  return film ? pick(['PG', 'PG-13', 'PG-13'], 'rating', key) : 'TV-14';
}
