import type { StringDictionary } from '@/i18n/textKeys';

export const comingSoonPage: StringDictionary['comingSoonPage'] = {
  defaultTitle: 'به‌زودی',
  subtitle: 'این بخش در راه است. به‌زودی دوباره سر بزنید.',
};
