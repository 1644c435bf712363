import type { StringDictionary } from '@/i18n/textKeys';

export const installPrompt: StringDictionary['installPrompt'] = {
  title: 'نصب Vondrel',
  iosBody: 'روی Share و بعد Add to Home Screen بزنید.',
  androidBody: '\u200FVondrel را به صفحهٔ اصلی گوشی اضافه کنید تا زودتر باز شود.',
  install: 'نصب',
  opening: 'در حال باز شدن…',
  dismiss: 'فعلاً نه',
  aria: 'نصب برنامه',
};
