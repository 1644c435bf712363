import type { StringDictionary } from '@/i18n/textKeys';

export const sendFeedback: StringDictionary['sendFeedback'] = {
  sheetLabel: 'ارسال بازخورد',
  title: 'ارسال بازخورد',
  hint: 'بگویید چه مشکلی پیش آمده یا دوست دارید چه چیزی اضافه شود؛ همهٔ پیام‌ها را می‌خوانیم.',
  fieldAria: 'متن بازخورد',
  success: 'ممنون! بازخوردتان به دستمان رسید.',
  successAlertTitle: 'ممنون',
  successAlertMessage: 'بازخوردتان در پروفایل ← بازخورد است.',
  categories: {
    groupAria: 'نوع بازخورد',
    bug: 'اشکال',
    suggestion: 'پیشنهاد',
  },
  placeholders: {
    bug: 'چه اتفاقی افتاد؟ نوشتن مراحلش خیلی کمک می‌کند.',
    suggestion: 'چه چیزی Vondrel را برایتان بهتر می‌کند؟',
  },
  actions: {
    submit: 'ارسال بازخورد',
    sending: 'در حال ارسال…',
    done: 'تمام',
  },
  errors: {
    emptyNoteTitle: 'متنی ننوشته‌اید',
    emptyNote: 'پیش از ارسال، چند خط بنویسید.',
    sendFailedTitle: 'ارسال نشد',
    sendFailed: 'بازخورد ارسال نشد.',
  },
};
