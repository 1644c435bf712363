import type { StringDictionary } from '@/i18n/textKeys';

export const userFollow: StringDictionary['userFollow'] = {
  followers: 'دنبال‌کننده‌ها',
  following: 'دنبال‌شده‌ها',
  follow: 'دنبال کردن',
  backToProfile: 'بازگشت به پروفایل',
  meta: {
    followersTitle: 'دنبال‌کننده‌ها · \u2068@{{username}}\u2069',
    followingTitle: 'دنبال‌شده‌ها · \u2068@{{username}}\u2069',
  },
  count: {
    followers_one: '{{count}} دنبال‌کننده',
    followers_other: '{{count}} دنبال‌کننده',
    following: '{{count}} دنبال‌شده',
  },
  empty: {
    hidesFollowers: '\u200F\u2068{{name}}\u2069 دنبال‌کننده‌هایش را پنهان کرده است.',
    hidesFollowing: '\u200F\u2068{{name}}\u2069 دنبال‌شده‌هایش را پنهان کرده است.',
    noFollowers: '\u200F\u2068{{name}}\u2069 هنوز دنبال‌کننده‌ای ندارد.',
    notFollowingAnyone: '\u200F\u2068{{name}}\u2069 هنوز کسی را دنبال نمی‌کند.',
  },
  errors: {
    loadFailed: 'بارگذاری نشد',
    refreshFailed: 'به‌روز نشد',
    updateFollow: 'وضعیت دنبال کردن تغییر نکرد',
    tryAgain: 'دوباره امتحان کنید.',
  },
};
