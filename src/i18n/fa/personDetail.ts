import type { StringDictionary } from '@/i18n/textKeys';

export const personDetail: StringDictionary['personDetail'] = {
  yourLibrary: 'کتابخانهٔ شما',
  upcoming: 'به‌زودی',
  notableCredits: 'آثار شاخص',
  noCredits: 'اثری برای نمایش نیست.',
  allCredits: 'همهٔ آثار: {{line}}',
  shareMessage: '\u200F\u2068{{name}}\u2069 در Vondrel',
  share: 'اشتراک‌گذاری',
  copied: 'کپی شد',
  more: 'بیشتر',
  less: 'کمتر',
  follow: 'دنبال کردن',
  following: 'دنبال می‌کنید',
  favorite: 'موردعلاقه',
  tba: 'اعلام نشده',
  rolesAndMore: '\u200F\u2068{{first}}\u2069 و {{count}} نقش دیگر',
  roleEpisodeCount: '({{count}} قسمت)',
  roleEpisodeCount_one: '({{count}} قسمت)',
  filters: {
    all: 'همه',
    movies: 'فیلم‌ها',
    tvShows: 'سریال‌ها',
  },
  sort: {
    popular: 'محبوب‌ترین',
    recent: 'تازه‌ترین',
  },
  library: {
    watched: 'دیده‌شده',
    watching: 'در حال تماشا',
    watchlist: 'برای تماشا',
    favorites: 'موردعلاقه‌ها',
  },
  credits: {
    credit_one: '{{count}} اثر',
    credit_other: '{{count}} اثر',
    movie_one: '{{count}} فیلم',
    movie_other: '{{count}} فیلم',
    tvShow_one: '{{count}} سریال',
    tvShow_other: '{{count}} سریال',
  },
  media: {
    movie: 'فیلم',
    tvShow: 'سریال',
    episode_one: '{{count}} قسمت',
    episode_other: '{{count}} قسمت',
  },
  errors: {
    openFailed: 'صفحهٔ این شخص باز نشد.',
    loadFailed: 'اطلاعات این شخص بارگذاری نشد.',
  },
  meta: {
    fallbackTitle: 'شخص',
  },
};
