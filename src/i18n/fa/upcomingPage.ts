import type { StringDictionary } from '@/i18n/textKeys';

export const upcomingPage: StringDictionary['upcomingPage'] = {
  title: 'در راه',
  tabs: { tv: 'سریال‌ها', movies: 'فیلم‌ها' },
  empty: {
    tv: 'از فهرست تماشایتان فعلاً قسمت یا فصل تازه‌ای در راه نیست.',
    movies: 'از فهرست تماشایتان فعلاً فیلمی در راه نیست.',
  },
  groups: { today: 'امروز', tomorrow: 'فردا', thisWeek: 'این هفته', later: 'بعدتر' },
};
