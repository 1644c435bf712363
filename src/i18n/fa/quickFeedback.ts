import type { StringDictionary } from '@/i18n/textKeys';

export const quickFeedback: StringDictionary['quickFeedback'] = {
  sheetLabel: 'بازخورد سریع',
  close: 'بستن',
  thoughtPlaceholder: 'نظرتان چه بود؟',
  shareToFeed: 'انتشار در فید',
  dontShowAgain: 'دیگر نشان نده',
  sections: {
    rating: 'امتیاز شما',
    emotions: 'چه حسی داشت؟',
    thoughts: 'نظر شما',
  },
  rating: {
    starAria: 'امتیاز {{n}} از 10',
  },
  emotions: {
    loved_it: 'عاشقش شدم',
    intense: 'نفس‌گیر',
    emotional: 'احساسی',
    funny: 'بامزه',
    unexpected: 'غیرمنتظره',
    shocking: 'شوکه‌کننده',
    brilliant: 'درخشان',
  },
  actions: {
    skip: 'رد کردن',
    save: 'ذخیره',
    saving: 'در حال ذخیره…',
  },
};
