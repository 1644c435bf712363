import type { StringDictionary } from '@/i18n/textKeys';

export const entityDetail: StringDictionary['entityDetail'] = {
  backToExplore: 'جستجو',
  notFound: 'این صفحه بارگذاری نشد.',
  following: 'دنبال می‌کنید',
  follow: 'دنبال کردن',
  favorite: 'موردعلاقه',
  newOnly: 'فقط تازه‌ها',
  newBadge: 'تازه',
  loadMore: 'نمایش بیشتر',
  loading: 'در حال بارگذاری…',
  variants: {
    trending: 'پرطرفدار',
    latest: 'تازه اضافه‌شده',
    all: 'همه',
  },
  mediaFilters: {
    all: 'همه',
    movie: 'فیلم‌ها',
    tv: 'سریال‌ها',
  },
  planToWatch: {
    add: 'افزودن به «برای تماشا»',
    remove: 'حذف از «برای تماشا»',
  },
  empty: {
    noNewArrivals: 'در 30 روز گذشته عنوان تازه‌ای نیامده است.',
    noRecentlyAdded: 'هنوز عنوان تازه‌ای اضافه نشده است.',
    nothingFound: 'فعلاً چیزی پیدا نشد.',
    noTitles: 'هنوز عنوانی نیست.',
  },
  errors: {
    update: 'تغییر ذخیره نشد. دوباره امتحان کنید.',
    add: 'اضافه نشد. دوباره امتحان کنید.',
  },
  aria: {
    variant: 'عنوان‌های نمایش‌داده‌شده',
    media: 'نوع عنوان',
    newOnly: 'نمایش فقط عنوان‌های تازه',
  },
};
