import type { StringDictionary } from '../textKeys';

export const exportPage: StringDictionary['export'] = {
  title: 'خروجی گرفتن از داده‌ها',
  comingSoon: 'خروجی گرفتن از داده‌هایتان به‌زودی ممکن می‌شود.',
  backToProfile: 'بازگشت به پروفایل',
};
