import type { StringDictionary } from '@/i18n/textKeys';

export const trailers: StringDictionary['trailers'] = {
  title: 'تریلرها',
  subtitle: 'تازه‌ترین ویدیوهای رسمی تلویزیون و سینما',
  featured: 'ویژه',
  latest: 'تازه‌ترین‌ها',
  new: 'تازه',
  empty: 'هنوز ویدیویی نیست.',
  emptyFilter: 'هنوز ویدیویی با این فیلتر نیست.',
  loadError: 'ویدیوها بارگذاری نشد.',
  loadMore: 'نمایش بیشتر',
  addToPlaylist: 'افزودن به پلی‌لیست',
  filterAria: 'فیلتر ویدیوها',
  filters: {
    all: 'همه',
    movie: 'فیلم‌ها',
    tv: 'سریال‌ها',
    trailer: 'تریلر',
    teaser: 'تیزر',
    featurette: 'ویدیوی معرفی',
    clip: 'کلیپ',
    behind_scenes: 'پشت صحنه',
    opening_scene: 'سکانس آغازین',
  },
  categories: {
    trailer: 'تریلر',
    teaser: 'تیزر',
    featurette: 'ویدیوی معرفی',
    clip: 'کلیپ',
    behind_scenes: 'پشت صحنه',
    opening_scene: 'سکانس آغازین',
  },
};
