import type { StringDictionary } from '@/i18n/textKeys';

export const favorites: StringDictionary['favorites'] = {
  title: 'موردعلاقه‌ها',
  lede: 'فیلم‌ها و سریال‌هایی که بیشتر از همه دوست دارید.',
  favoriteMovies: 'فیلم‌های موردعلاقه',
  favoriteShows: 'سریال‌های موردعلاقه',
  exploreTitles: 'جستجوی فیلم و سریال',
  loadError: 'موردعلاقه‌هایتان بارگذاری نشد.',
  untitled: 'بدون عنوان',
  movie: 'فیلم',
  tvShow: 'سریال',
  tabs: {
    all: 'همه',
    movies: 'فیلم‌ها',
    shows: 'سریال‌ها',
  },
  empty: {
    all: 'هنوز عنوان موردعلاقه‌ای ندارید. در صفحهٔ هر عنوان روی قلب بزنید.',
    movies: 'هنوز فیلم موردعلاقه‌ای ندارید. در صفحهٔ فیلم روی قلب بزنید.',
    shows: 'هنوز سریال موردعلاقه‌ای ندارید. در صفحهٔ سریال روی قلب بزنید.',
  },
};
