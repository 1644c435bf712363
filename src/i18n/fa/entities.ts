import type { StringDictionary } from '@/i18n/textKeys';

export const entities: StringDictionary['entities'] = {
  title: 'استودیوها و شبکه‌ها',
  subtitle: 'بر اساس سرویس پخش، شبکه یا استودیو بگردید.',
  sections: {
    streaming: 'سرویس‌های پخش',
    network: 'شبکه‌های تلویزیونی',
    studio: 'استودیوها',
  },
};
