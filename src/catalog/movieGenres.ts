/** TMDB's genres of films. */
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
};

/** The first few genres by name, as one line; null when none is known. */
export function genreNamesFromIds(ids: number[] | null | undefined, max = 3): string | null {
  const names = (ids ?? []).map((id) => GENRE_NAMES[id]).filter(Boolean);
  return names.slice(0, max).join(', ') || null;
}
