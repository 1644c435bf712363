import type { StringDictionary } from '@/i18n/textKeys';

export const titleNews: StringDictionary['titleNews'] = {
  readMore: 'بیشتر بخوانید',
  more: 'نمایش بیشتر',
  loading: 'در حال بارگذاری…',
  empty: 'هنوز خبری از این عنوان نیست.',
};
