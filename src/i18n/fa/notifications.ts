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
    titleEpisode: 'تماشای {{title}} {{code}} تمام شد',
    titleFilm: 'تماشای {{title}} تمام شد',
    body: 'نظرتان چه بود؟',
  },
};
