import type { StringDictionary } from '@/i18n/textKeys';

export const notifications: StringDictionary['notifications'] = {
  title: 'اعلان‌ها',
  emptyTitle: 'خبر تازه‌ای نیست',
  emptySub: 'خبر قسمت‌های تازه، اکران‌ها و دنبال‌کننده‌ها اینجا می‌آید.',
  emptySubDevHost: 'خبر قسمت‌های تازه، اکران‌ها و دنبال‌کننده‌ها اینجا می‌آید.',
  loading: 'در حال بارگذاری اعلان‌ها…',
  unread: 'خوانده‌نشده',
  loadError: 'اعلان‌ها بارگذاری نشد.',
  watchFeedback: {
    titleEpisode: 'تماشای \u2068{{title}} {{code}}\u2069 تمام شد',
    titleFilm: 'تماشای \u2068{{title}}\u2069 تمام شد',
    body: 'نظرتان چه بود؟',
  },
};
