import type { StringDictionary } from '../textKeys';

export const showsList: StringDictionary['showsList'] = {
  defaultTitle: 'سریال‌ها',
  empty: 'هنوز سریالی برای نمایش نیست.',
};
