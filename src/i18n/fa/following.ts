import type { StringDictionary } from '@/i18n/textKeys';

export const following: StringDictionary['following'] = {
  lede: 'آدم‌ها، استودیوها و سرویس‌هایی که دنبال می‌کنید.',
  filterAria: 'فیلتر دنبال‌شده‌ها',
  loadError: 'دنبال‌شده‌ها بارگذاری نشد.',
  following: 'دنبال می‌کنید',
  unavailable: 'در دسترس نیست',
  notInCatalog: 'این استودیو یا سرویس هنوز در Vondrel صفحه‌ای ندارد.',
  actors: {
    title: 'بازیگران',
    empty: 'هنوز بازیگری را دنبال نمی‌کنید.',
  },
  directors: {
    title: 'کارگردان‌ها',
    empty: 'هنوز کارگردانی را دنبال نمی‌کنید.',
  },
  studios: {
    title: 'استودیوها',
    empty: 'هنوز استودیویی را دنبال نمی‌کنید.',
  },
  networks: {
    title: 'سرویس‌های پخش',
    empty: 'هنوز سرویس پخشی را دنبال نمی‌کنید.',
  },
};
