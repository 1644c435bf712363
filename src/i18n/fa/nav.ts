import type { StringDictionary } from '@/i18n/textKeys';

export const nav: StringDictionary['nav'] = {
  main: 'اصلی',
  home: 'خانه',
  tv: 'سریال',
  tvShows: 'سریال‌ها',
  movies: 'فیلم‌ها',
  together: 'با هم',
  profile: 'پروفایل',
  search: 'جستجو',
  explore: 'کاوش',
  blog: 'بلاگ',
  sendFeedback: 'ارسال بازخورد',
  notifications: 'اعلان‌ها',
  notificationsUnread: 'اعلان‌ها، {{count}} خوانده‌نشده',
  vondrelHome: 'خانهٔ Vondrel',
};
