import type { StringDictionary } from '@/i18n/textKeys';

export const site: StringDictionary['site'] = {
  description:
    '\u200FVondrel حساب همهٔ فیلم‌ها و سریال‌هایی را که می‌بینید نگه می‌دارد: قسمت‌ها را تیک بزنید، ببینید بعدی چیست، امتیاز بدهید، گپ بزنید و فهرست‌هایتان را با دوستان به اشتراک بگذارید.',
};
