import type { StringDictionary } from '@/i18n/textKeys';

export const officialHub: StringDictionary['officialHub'] = {
  title: 'فهرست‌های رسمی',
  subtitle: 'گزیدهٔ Vondrel: مجموعه‌های دست‌چین سردبیران ما و داده‌های زندهٔ TMDB.',
  fallbackTitle: 'فهرست‌های رسمی',
  emptyCategory: 'هنوز فهرستی در این دسته نیست.',
  backToExplore: 'جستجو',
  list_one: 'فهرست',
  list_other: 'فهرست',
  collectionsFilterAria: 'فیلتر مجموعه‌ها',
  cultureFilters: {
    all: 'همه',
    anime: 'انیمه',
    kdrama: 'سریال کره‌ای',
  },
  hubs: {
    genres: {
      title: 'ژانرها',
      description: 'اکشن، کمدی، هیجان‌انگیز و بقیه',
    },
    streaming: {
      title: 'پخش آنلاین',
      description: 'بهترین‌های نتفلیکس، دیزنی‌پلاس و بقیه',
    },
    awards: {
      title: 'جوایز و رتبه‌بندی‌ها',
      description: 'اسکار، بفتا، امی و بقیه',
    },
    collections: {
      title: 'مجموعه‌ها',
      description: 'کلاسیک‌های ماندگار و آثار کمتر دیده‌شده',
    },
    official: {
      title: 'فهرست‌های رسمی',
      description: 'جدول‌های IMDb و رتبه‌بندی‌های رسمی',
    },
  },
};
