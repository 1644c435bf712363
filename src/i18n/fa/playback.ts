import type { StringDictionary } from '@/i18n/textKeys';

export const playback: StringDictionary['playback'] = {
  thisTitle: 'این عنوان',
  episodesInProgress_one: '{{count}} قسمت نیمه‌کاره',
  episodesInProgress_other: '{{count}} قسمت نیمه‌کاره',
  moviesInProgress_one: '{{count}} فیلم نیمه‌کاره',
  moviesInProgress_other: '{{count}} فیلم نیمه‌کاره',
  inProgressTitle: 'قسمت‌هایی که تا نیمه دیده‌اید',
  inProgressBadge_one: '{{count}} نیمه‌کاره',
  inProgressBadge_other: '{{count}} نیمه‌کاره',
  noun: {
    episode: 'قسمت',
    film: 'فیلم',
  },
  state: {
    watching: 'در حال تماشا',
    paused: 'مکث',
  },
  action: {
    start: 'شروع تماشای {{what}}',
    pause: 'مکث در {{what}}',
    resume: 'ادامهٔ {{what}}',
  },
  seek: {
    aria: 'جای پخش در {{noun}}',
    valueText: '{{position}} از {{total}}',
  },
  error: {
    generic: 'مشکلی پیش آمد.',
  },
};
