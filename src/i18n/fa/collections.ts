import type { StringDictionary } from '@/i18n/textKeys';

export const collections: StringDictionary['collections'] = {
  title: 'مجموعه‌ها',
  subtitle: 'دنباله‌های ماندگار و دنیاهای سینمایی.',
  featured: 'ویژه',
  eyebrow: 'مجموعه',
  backToExplore: 'جستجو',
  notFound: 'این مجموعه بارگذاری نشد.',
  empty: 'هنوز مجموعه‌ای نیست.',
  noFilms: 'فیلمی برای این مجموعه پیدا نشد.',
  noChapters: 'هنوز قسمتی نیست.',
  watchInOrder: 'به ترتیب تماشا کنید',
  movie_one: 'فیلم',
  movie_other: 'فیلم',
  film_one: 'فیلم',
  film_other: 'فیلم',
  chapter: 'قسمت {{number}}',
  chapterWithYear: 'قسمت {{number}} · {{year}}',
};
