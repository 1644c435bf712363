/** The fields of a TMDB title that these checks read; any may be missing. */
export type TitleOrigin = {
  genre_ids?: number[] | null;
  genres?: { id?: number | string | null }[] | null;
  original_language?: string | null;
  origin_country?: string[] | null;
};

type Title = TitleOrigin | null | undefined;

export const TMDB_ANIMATION_GENRE_ID = 16;

const ANIME_LANGUAGES = ['ja', 'zh', 'ko'];
const ANIME_COUNTRIES = ['JP', 'CN', 'KR', 'TW'];
const DRAMA_LANGUAGES = ['ko', 'zh', 'ja', 'th'];
const DRAMA_COUNTRIES = ['KR', 'CN', 'JP', 'TW', 'TH', 'HK'];

function finiteNumbers(values: unknown[]): number[] {
  return values.map(Number).filter(Number.isFinite);
}

function idsOfGenres(title: Title): number[] {
  return finiteNumbers((title?.genres ?? []).map((genre) => genre.id ?? NaN));
}

function comesFrom(title: Title, languages: string[], countries: string[]): boolean {
  return (
    languages.includes((title?.original_language ?? '').toLowerCase()) ||
    (title?.origin_country ?? []).some((country) => countries.includes(country.toUpperCase()))
  );
}

/** Animation from Japan, China, South Korea or Taiwan. */
export function isLikelyAnime(title: Title): boolean {
  const genres = [...(title?.genre_ids ?? []), ...idsOfGenres(title)];
  return (
    genres.includes(TMDB_ANIMATION_GENRE_ID) && comesFrom(title, ANIME_LANGUAGES, ANIME_COUNTRIES)
  );
}

/** Whether to request an AniList rating; a record without genres is not ruled out. */
export function shouldCheckAniListRating(title: Title): boolean {
  if (isLikelyAnime(title)) return true;
  if (title?.genre_ids?.length || idsOfGenres(title).length) return false;
  return comesFrom(title, ANIME_LANGUAGES, ANIME_COUNTRIES);
}

/** A series or film from East Asia or Thailand that is not animated. */
export function isLikelyAsianDrama(title: Title): boolean {
  const genres = [...finiteNumbers(title?.genre_ids ?? []), ...idsOfGenres(title)];
  return (
    !genres.includes(TMDB_ANIMATION_GENRE_ID) && comesFrom(title, DRAMA_LANGUAGES, DRAMA_COUNTRIES)
  );
}

/** The genre ids of any TMDB record; details carry them as objects, search hits as numbers. */
export function genreIdsFromDetails(details: Title): number[] {
  return details?.genre_ids?.length ? finiteNumbers(details.genre_ids) : idsOfGenres(details);
}
