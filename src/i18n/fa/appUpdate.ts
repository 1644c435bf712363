import type { StringDictionary } from '@/i18n/textKeys';

export const appUpdate: StringDictionary['appUpdate'] = {
  title: 'نسخهٔ تازه آماده است',
  version: 'نسخهٔ {{version}}',
  downloading: 'در حال دریافت… {{pct}}٪',
  later: 'بعداً',
  openSettings: 'باز کردن تنظیمات',
  updateNow: 'به‌روزرسانی',
  retry: 'تلاش دوباره',
  forcedNote: 'برای ادامهٔ کار با برنامه باید آن را به‌روز کنید.',
  genericError: 'مشکلی پیش آمد. دوباره امتحان کنید.',
  errors: {
    DOWNLOAD: 'دریافت انجام نشد. اتصال اینترنت را بررسی کنید و دوباره امتحان کنید.',
    INVALID_APK: 'فایل دریافت‌شده ناقص به نظر می‌رسد. دوباره امتحان کنید.',
    INSTALL_PERMISSION: 'در تنظیمات به وندرل اجازهٔ نصب به‌روزرسانی بدهید و دوباره امتحان کنید.',
    INSTALL: 'دریافت تمام شد ولی نصب شروع نشد. در تنظیمات اجازهٔ نصب بدهید و دوباره امتحان کنید.',
    UNSUPPORTED: 'به‌روزرسانی فقط روی اندروید ممکن است.',
  },
};
