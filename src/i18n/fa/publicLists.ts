import type { StringDictionary } from '@/i18n/textKeys';

export const publicLists: StringDictionary['publicLists'] = {
  pageTitle: 'فهرست‌های عمومی کاربران',
  backToExplore: 'جستجو',
  description:
    'فهرست‌هایی که کاربران به اشتراک گذاشته‌اند. هر کدام را دنبال کنید، در «فهرست‌های من»، بخش «دنبال‌شده‌ها» می‌آید.',
  empty: 'هنوز فهرست عمومی‌ای نیست.',
  you: 'شما',
  userFallback: 'کاربر',
  yours: 'مال شما',
  follow: 'دنبال کردن',
  following: 'دنبال می‌کنید',
  title_one: 'عنوان',
  title_other: 'عنوان',
  follower_one: 'دنبال‌کننده',
  follower_other: 'دنبال‌کننده',
  loadMore: 'نمایش بیشتر',
  loading: 'در حال بارگذاری…',
  loadMoreFailed: 'فهرست‌های بیشتر بارگذاری نشد.',
  loadFailed: 'فهرست‌های عمومی بارگذاری نشد.',
  followFailed: 'تغییر ذخیره نشد. دوباره امتحان کنید.',
};
