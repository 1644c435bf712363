import type { StringDictionary } from '@/i18n/textKeys';

export const exportPage: StringDictionary['export'] = {
  title: 'خروجی گرفتن از داده‌ها',
  comingSoon: 'خروجی گرفتن از داده‌هایتان به‌زودی ممکن می‌شود.',
  backToProfile: 'بازگشت به پروفایل',
};
