import type { StringDictionary } from '@/i18n/textKeys';

export const lists: StringDictionary['lists'] = {
  title: 'فهرست‌های من',
  lede: 'عنوان‌ها را کنار هم بچینید، با دیگران به اشتراک بگذارید و فهرست‌های بقیه را دنبال کنید.',
  loadError: 'فهرست‌ها بارگذاری نشد.',
  createButton: 'ساخت فهرست',
  newTitle: 'فهرست تازه',
  titleLabel: 'نام',
  titlePlaceholder: 'نام فهرست',
  descriptionLabel: 'توضیح',
  descriptionPlaceholder: 'این فهرست دربارهٔ چیست؟',
  descriptionFieldPlaceholder: 'توضیح (اختیاری)',
  public: 'عمومی',
  publicHint: 'همه می‌توانند این فهرست را ببینند',
  privateHint: 'فقط شما این فهرست را می‌بینید',
  creating: 'در حال ساخت…',
  create: 'ساخت',
  cancel: 'لغو',
  createError: 'فهرست ساخته نشد.',
  sections: {
    yours: 'فهرست‌های شما',
    following: 'دنبال‌شده‌ها',
  },
  empty: {
    owned:
      'هنوز فهرستی ندارید. از بالا یکی بسازید یا از صفحهٔ هر سریال یا فیلم، آن را به فهرستی اضافه کنید.',
    followed: 'در «جستجو»، بخش «فهرست‌های عمومی کاربران»، فهرست‌ها را دنبال کنید تا اینجا بیایند.',
    openSearch: 'باز کردن جستجو',
  },
};
