import type { StringDictionary } from '@/i18n/textKeys';

export const recap: StringDictionary['recap'] = {
  title: 'مرور',
  monthly: 'ماهانه',
  yearly: 'سالانه',
  monthlyRecap: 'مرور ماهانه',
  yearlyRecap: 'مرور سالانه',
  unlockMonthly: 'پس از یک ماه تماشا با وندرل باز می‌شود.',
  unlockYearly: 'پس از یک سال تماشا با وندرل باز می‌شود.',
  availableOn: 'از {{date}} در دسترس است',
  noPeriods: 'هنوز {{period}} برای نمایش نیست.',
  unavailable: 'در دسترس نیست.',
  // The mark keeps the line right to left, although the duration is in Latin letters.
  watched: '\u200F{{duration}} تماشا',
  mostWatched: 'بیشترین تماشا',
  untitled: 'بدون عنوان',
  watch_one: 'تماشا',
  watch_other: 'تماشا',
  emptyPeriod:
    'در این دوره تماشای تاریخ‌داری ندارید. تماشاهایتان را با تاریخ ثبت کنید تا اینجا بیایند.',
  yearInReview: 'مرور سال',
  monthInReview: 'مرور ماه',
  periods: {
    months: 'مرور ماهانه‌ای',
    years: 'مرور سالانه‌ای',
  },
  stats: {
    movies: 'فیلم',
    episodes: 'قسمت',
    activeDays: 'روز فعال',
    titles: 'عنوان',
  },
  media: {
    movie: 'فیلم',
    tv: 'سریال',
  },
};
