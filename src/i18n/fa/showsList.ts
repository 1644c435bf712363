import type { StringDictionary } from '@/i18n/textKeys';

export const showsList: StringDictionary['showsList'] = {
  defaultTitle: 'سریال‌ها',
  empty: 'هنوز سریالی برای نمایش نیست.',
};
