import type { StringDictionary } from '@/i18n/textKeys';

export const comments: StringDictionary['comments'] = {
  title: 'نظرها',
  lede: 'هرچه دربارهٔ عنوان‌ها و قسمت‌ها نوشته‌اید.',
  empty:
    'هنوز نظری ننوشته‌اید. زیر یک عنوان چیزی بنویسید، یا نظرهای TV Time را از «پروفایل ← انتقال از TV Time» بیاورید.',
  importCta: 'انتقال از TV Time',
  loadError: 'نظرهایتان بارگذاری نشد.',
};
