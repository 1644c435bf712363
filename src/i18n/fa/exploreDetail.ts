import type { StringDictionary } from '@/i18n/textKeys';

export const exploreDetail: StringDictionary['exploreDetail'] = {
  loadError: 'این عنوان بارگذاری نشد.',
  goBack: 'بازگشت',
  untitled: 'بدون عنوان',
  alerts: {
    alreadyAddedTitle: 'از قبل اضافه شده',
    alreadyAddedBody: 'این عنوان در کتابخانه‌تان هست.',
    onHoldTitle: 'فعلاً کنارش می‌گذارید؟',
    onHoldBody:
      '\u200F«\u2068{{title}}\u2069» به «متوقف» می‌رود. پیشرفتتان می‌ماند و هر وقت خواستید ادامه می‌دهید.',
    onHoldConfirm: 'توقف',
    stopWatchingTitle: 'رهایش می‌کنید؟',
    stopWatchingBody:
      '\u200F«\u2068{{title}}\u2069» به «رهاشده» می‌رود. پیشرفتتان می‌ماند و هر وقت خواستید ادامه می‌دهید.',
    stopWatchingConfirm: 'رها کردن',
  },
};
