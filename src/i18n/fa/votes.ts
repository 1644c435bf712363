import type { StringDictionary } from '@/i18n/textKeys';

export const votes: StringDictionary['votes'] = {
  title: 'امتیازها',
  lede: 'همهٔ امتیازهایی که داده‌اید.',
  empty:
    'هنوز امتیازی نداده‌اید. در صفحهٔ یک عنوان روی امتیاز Vondrel بزنید، یا بعد از دیدن هر قسمت به آن امتیاز بدهید.',
  loadError: 'امتیازهایتان بارگذاری نشد.',
};
