import type { StringDictionary } from '@/i18n/textKeys';

export const badges: StringDictionary['badges'] = {
  title: 'نشان‌ها',
  progressEyebrow: 'پیشرفت شما',
  progressTitle: '{{earned}} از {{total}} نشان',
  earned: 'گرفته‌اید',
  earnedBadgesTitle: 'نشان‌های شما',
  earnedBadgesSubtitle: 'دستاوردهایی که به آن‌ها رسیده‌اید.',
  lockedBadgesTitle: 'نشان‌های قفل',
  lockedBadgesSubtitle: 'به ثبت ادامه دهید؛ پیشرفتتان همان لحظه به‌روز می‌شود.',
  emptyFilter: 'هنوز نشانی در این بخش نیست.',
  footerHint: 'نشان‌های تازه در راه‌اند! با همین انگیزه ادامه دهید.',
  loadFailed: 'نشان‌ها بارگذاری نشد',
  tabs: {
    all: 'همه',
    earned: 'گرفته‌شده',
    locked: 'قفل',
  },
  reward: {
    welcomeTitle: 'به وندرل خوش آمدید!',
    welcomeBody:
      'با سابقه‌ای که وارد کردید، همین حالا {{count}} نشان گرفته‌اید. بیایید ببینیم کدام‌ها.',
    continue: 'ادامه',
    earnedEyebrow: 'نشان تازه',
    skip: 'بعدی',
    viewAll: 'دیدن همه',
    done: 'تمام',
    counter: '{{current}} از {{total}}',
  },
  categories: {
    watching: {
      title: 'تماشا',
      subtitle: 'ثبت تماشاهایتان را شروع کنید.',
    },
    tv: {
      title: 'سریال‌ها',
      subtitle: 'قسمت به قسمت و فصل به فصل پیش بروید.',
    },
    rewatch: {
      title: 'تماشای دوباره',
      subtitle: 'یک دور دیگر ببینید.',
    },
    rating: {
      title: 'امتیازدهی',
      subtitle: 'نظرتان را بگویید.',
    },
    lists: {
      title: 'فهرست‌ها',
      subtitle: 'عنوان‌ها را جمع و مرتب کنید.',
    },
    activity: {
      title: 'فعالیت',
      subtitle: 'نگذارید زنجیرهٔ روزها قطع شود.',
    },
  },
  items: {
    first_step: {
      title: 'قدم اول',
      description: 'اولین فیلم یا سریالتان را ثبت کنید.',
    },
    episode_hunter: {
      title: 'شکارچی قسمت‌ها',
      description: '100 قسمت تماشا کنید.',
    },
    season_finisher: {
      title: 'پایان فصل',
      description: 'اولین فصلتان را تمام کنید.',
    },
    series_conqueror: {
      title: 'فاتح سریال',
      description: 'اولین سریالتان را تمام کنید.',
    },
    pilot_addict: {
      title: 'عاشق قسمت اول',
      description: 'قسمت اول 50 سریال مختلف را ببینید.',
    },
    never_late: {
      title: 'همیشه سر وقت',
      description: 'یک قسمت را تا 24 ساعت پس از پخش ببینید.',
    },
    critic: {
      title: 'منتقد',
      description: 'به اولین عنوان امتیاز بدهید.',
    },
    collector: {
      title: 'کلکسیونر',
      description: 'اولین فهرست خودتان را بسازید.',
    },
    archivist: {
      title: 'آرشیودار',
      description: '100 عنوان در فهرست تماشا داشته باشید.',
    },
    streak_7: {
      title: '7 روز پیاپی',
      description: '7 روز پشت سر هم تماشا ثبت کنید.',
    },
    streak_30: {
      title: '30 روز پیاپی',
      description: '30 روز پشت سر هم تماشا ثبت کنید.',
    },
    streak_100: {
      title: '100 روز پیاپی',
      description: '100 روز پشت سر هم تماشا ثبت کنید.',
    },
    streak_365: {
      title: '365 روز پیاپی',
      description: 'یک سال، هر روز تماشا ثبت کنید.',
    },
    second_take: {
      title: 'برداشت دوم',
      description: 'یک سریال را دوباره تا آخر ببینید.',
    },
    forever_favorite: {
      title: 'محبوب همیشگی',
      description: 'یک فیلم را دوباره تا آخر ببینید.',
    },
    repeat_offender: {
      title: 'مشتری ثابت',
      description: '5 فیلم یا سریال مختلف را دوباره ببینید.',
    },
    comfort_watch: {
      title: 'حال خوب تکرار',
      description: '10 دور تماشای دوباره را کامل کنید.',
    },
  },
};
