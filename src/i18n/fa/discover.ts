import type { StringDictionary } from '@/i18n/textKeys';

export const discover: StringDictionary['discover'] = {
  title: 'کشف افراد',
  subtitle: 'کسانی را پیدا کنید که در فیلم و سریال با شما هم‌سلیقه‌اند.',
  searchLabel: 'جستجوی افراد',
  searchPlaceholder: 'جستجو با نام یا نام کاربری',
  searching: 'در حال جستجو…',
  loading: 'در حال بارگذاری افراد',
  noPeopleFound: 'کسی پیدا نشد.',
  noPeopleHere: 'هنوز کسی اینجا نیست.',
  loadFailed: 'بخش کشف بارگذاری نشد',
  loadSectionFailed: 'بارگذاری نشد',
  insufficientData: 'برای دیدن هم‌سلیقه‌ها، عنوان‌های بیشتری به کتابخانه‌تان اضافه کنید.',
  insufficientDataSeeAll: 'برای دیدن این افراد، عنوان‌های بیشتری به کتابخانه‌تان اضافه کنید.',
  seeAll: 'دیدن همه',
  unknownSection: 'چنین بخشی وجود ندارد.',
  backToDiscover: 'بازگشت به کشف',
  defaultTitle: 'کشف',
  follow: 'دنبال کردن',
  following: 'دنبال می‌کنید',
  member: 'کاربر',
  untitled: 'بدون عنوان',
  newcomer: 'تازه‌وارد',
  levelLine: 'سطح {{level}} · {{title}}',
  counts: '{{movies}} فیلم · {{shows}} سریال',
  loadMore: 'نمایش بیشتر',
  signInRequired: 'برای کشف افراد وارد شوید',
  sections: {
    similar_taste: {
      title: 'هم‌سلیقه‌ها',
      subtitle: 'کسانی که سلیقه‌شان از همه به شما نزدیک‌تر است.',
    },
    watching_overlap: {
      title: 'همان را می‌بینند که شما',
      subtitle: 'سریال‌های فهرست تماشای شما را دارند.',
    },
    active: {
      title: 'فعال در وندرل',
      subtitle: 'کسانی که همین حالا فعال‌اند.',
    },
    top_users: {
      title: 'کاربران برتر وندرل',
      subtitle: 'فعال‌ترین اعضای جامعهٔ وندرل.',
    },
    new_users: {
      title: 'تازه‌واردهای وندرل',
      subtitle: 'کسانی که به‌تازگی عضو شده‌اند.',
    },
    both_loved: {
      title: 'هر دو دوست داشتید',
      subtitle: 'فیلم‌ها و سریال‌های مشترکی دارید.',
    },
  },
  actions: {
    watched: 'تماشا کرد:',
    watched_episode: 'تماشا کرد:',
    completed: 'تمام کرد:',
    rated: 'امتیاز داد به',
    watchlist: 'به فهرست تماشا افزود:',
    watching: 'در حال تماشای',
    updated: 'به‌روز کرد:',
  },
};
