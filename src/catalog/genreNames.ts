import type { TmdbTitleDetails } from './tmdbRecords';

/** TMDB's genres of films and series in English, which is what library rows store. */
const GENRE_NAMES: Readonly<Partial<Record<number, string>>> = {
  28: 'Action',
  12: 'Adventure',
  16: 'Animation',
  35: 'Comedy',
  80: 'Crime',
  99: 'Documentary',
  18: 'Drama',
  10751: 'Family',
  14: 'Fantasy',
  36: 'History',
  27: 'Horror',
  10402: 'Music',
  9648: 'Mystery',
  10749: 'Romance',
  878: 'Science Fiction',
  10770: 'TV Movie',
  53: 'Thriller',
  10752: 'War',
  37: 'Western',
  10759: 'Action & Adventure',
  10762: 'Kids',
  10763: 'News',
  10764: 'Reality',
  10765: 'Sci-Fi & Fantasy',
  10766: 'Soap',
  10767: 'Talk',
  10768: 'War & Politics',
};

/** The first few genres by name, as one line; null when none is known. */
export function genreNamesFromIds(ids: number[] | null | undefined, max = 3): string | null {
  const names = (ids ?? []).map((id) => GENRE_NAMES[id]).filter(Boolean);
  return names.slice(0, max).join(', ') || null;
}

/** A title's genres, which TMDB names in Persian: the catalogue's language. */
export function genreNames(
  { genres }: Pick<TmdbTitleDetails, 'genres'>,
  language = 'en',
): string[] {
  return (genres ?? []).flatMap(({ id, name }) => {
    const english = GENRE_NAMES[id];
    return (language === 'fa' ? name || english : english || name) || [];
  });
}

/** The first few as one line, as library rows store them; null when there are none. */
export const storedGenres = (title: Pick<TmdbTitleDetails, 'genres'>) =>
  genreNames(title).slice(0, 4).join(', ') || null;
