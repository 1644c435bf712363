type Genre = { id: number; name: string; nameFa: string };

const film = {
  action: { id: 28, name: 'Action', nameFa: 'اکشن' },
  adventure: { id: 12, name: 'Adventure', nameFa: 'ماجراجویی' },
  animation: { id: 16, name: 'Animation', nameFa: 'پویانمایی' },
  comedy: { id: 35, name: 'Comedy', nameFa: 'کمدی' },
  crime: { id: 80, name: 'Crime', nameFa: 'جنایی' },
  documentary: { id: 99, name: 'Documentary', nameFa: 'مستند' },
  drama: { id: 18, name: 'Drama', nameFa: 'درام' },
  family: { id: 10751, name: 'Family', nameFa: 'خانوادگی' },
  fantasy: { id: 14, name: 'Fantasy', nameFa: 'فانتزی' },
  history: { id: 36, name: 'History', nameFa: 'تاریخی' },
  horror: { id: 27, name: 'Horror', nameFa: 'ترسناک' },
  music: { id: 10402, name: 'Music', nameFa: 'موسیقی' },
  mystery: { id: 9648, name: 'Mystery', nameFa: 'رازآلود' },
  romance: { id: 10749, name: 'Romance', nameFa: 'عاشقانه' },
  scifi: { id: 878, name: 'Science Fiction', nameFa: 'علمی تخیلی' },
  thriller: { id: 53, name: 'Thriller', nameFa: 'هیجان انگیز' },
  war: { id: 10752, name: 'War', nameFa: 'جنگی' },
  western: { id: 37, name: 'Western', nameFa: 'وسترن' },
} satisfies Record<string, Genre>;

const series = {
  action: { id: 10759, name: 'Action & Adventure', nameFa: 'اکشن و ماجراجویی' },
  scifi: { id: 10765, name: 'Sci-Fi & Fantasy', nameFa: 'علمی تخیلی و فانتزی' },
  war: { id: 10768, name: 'War & Politics', nameFa: 'جنگ و سیاست' },
  reality: { id: 10764, name: 'Reality', nameFa: 'واقع‌نما' },
  news: { id: 10763, name: 'News', nameFa: 'خبر' },
  soap: { id: 10766, name: 'Soap', nameFa: 'سریال روزانه' },
  talk: { id: 10767, name: 'Talk', nameFa: 'گفتگو' },
} satisfies Record<string, Genre>;

export type GenreKey = keyof typeof film | keyof typeof series;

/** TMDB's genres by id, with the names it gives in both languages. */
export const genresById = new Map<number, Genre>(
  [...Object.values(film), ...Object.values(series)].map((genre) => [genre.id, genre]),
);

/** The genre's id for films or series; some differ between the two. */
export function genreId(key: GenreKey, mediaType: 'movie' | 'tv'): number {
  const first: Record<string, Genre> = mediaType === 'tv' ? series : film;
  const second: Record<string, Genre> = mediaType === 'tv' ? film : series;
  const genre = first[key] ?? second[key];
  if (!genre) throw new Error(`Unknown genre ${key}`);
  return genre.id;
}
