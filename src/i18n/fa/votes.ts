import type { StringDictionary } from '@/i18n/textKeys';

export const votes: StringDictionary['votes'] = {
  title: 'رأی‌ها',
  lede: 'همهٔ امتیازهایی که داده‌اید.',
  empty:
    'هنوز رأیی نداده‌اید. در صفحهٔ یک عنوان روی امتیاز وندرل بزنید، یا بعد از دیدن هر قسمت به آن امتیاز بدهید.',
  loadError: 'رأی‌هایتان بارگذاری نشد.',
};
