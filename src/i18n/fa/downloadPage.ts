import type { StringDictionary } from '@/i18n/textKeys';

export const downloadPage: StringDictionary['downloadPage'] = {
  title: 'دریافت وندرل',
  intro1: 'وندرل را روی گوشی نصب کنید تا کتابخانه‌تان همیشه همراهتان باشد.',
  intro2: 'یکی از فروشگاه‌های زیر را انتخاب کنید یا نسخهٔ وب را به صفحهٔ اصلی گوشی اضافه کنید.',
  storesAria: 'راه‌های دریافت',
  sibappAlt: 'دریافت از سیب‌اپ',
  anardoniAlt: 'دریافت از اناردونی',
  apkAlt: 'دریافت فایل APK اندروید',
  apkIrAlt: 'دریافت فایل APK اندروید از سرور ایران',
  iphoneTitle: 'روی آیفون',
  iphoneStep1: '\u200F{{host}} را در سافاری باز کنید (نه در مرورگر داخل برنامه‌ها).',
  iphoneStep2: 'دکمهٔ Share و بعد Add to Home Screen را بزنید.',
  iphoneStep3: 'روی Add بزنید. از این پس وندرل مثل هر برنامهٔ دیگری باز می‌شود.',
  androidTitle: 'روی اندروید',
  androidStep1: 'فایل APK را دریافت و باز کنید.',
  androidStep2: 'اگر گوشی پرسید، نصب از این منبع را مجاز کنید و دکمهٔ نصب را بزنید.',
  desktopTitle: 'روی رایانه',
  desktopStep1: 'وندرل را در کروم یا اج باز کنید و روی نماد نصب در نوار نشانی بزنید.',
  signIn: 'ورود',
  backHome: 'بازگشت به خانه',
  meta: {
    title: 'دریافت وندرل',
    description: 'وندرل را روی اندروید، آیفون یا رایانه نصب کنید.',
    ogDescription: 'فیلم‌ها و سریال‌هایتان را روی همهٔ دستگاه‌هایتان دنبال کنید.',
  },
};
