import type { StringDictionary } from '@/i18n/textKeys';

export const feedback: StringDictionary['feedback'] = {
  title: 'بازخورد',
  adminTitle: 'بازخورد کاربران',
  lede: 'گزارش‌ها و پیشنهادهای شما، همراه پاسخ‌های ما.',
  adminLede: 'گزارش‌ها و پیشنهادهای همهٔ کاربران.',
  empty: 'هنوز بازخوردی نفرستاده‌اید. برای گزارش اشکال یا پیشنهاد، آیکون پیام را در خانه بزنید.',
  adminEmpty: 'هنوز بازخوردی نرسیده است.',
  goHome: 'رفتن به خانه',
  suggestion: 'پیشنهاد',
  bug: 'اشکال',
  anonymousUser: 'کاربر',
  loadError: 'بازخوردها بارگذاری نشد.',
  thread: {
    support: 'پشتیبانی',
    replyPlaceholder: 'پاسخ…',
    replyToUserPlaceholder: 'پاسخ به این کاربر…',
    sendReply: 'ارسال پاسخ',
    loadError: 'این گفت‌وگو بارگذاری نشد.',
    send: 'ارسال',
    sending: 'در حال ارسال…',
    replyFailed: 'پاسخ شما ارسال نشد.',
  },
};
