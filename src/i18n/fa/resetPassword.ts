import type { StringDictionary } from '@/i18n/textKeys';

export const resetPassword: StringDictionary['resetPassword'] = {
  pageTitle: 'رمز عبور تازه',
  checking: 'در حال بررسی لینک…',
  newPassword: 'رمز عبور تازه',
  newPasswordPlaceholder: 'دست‌کم 6 کاراکتر',
  confirmPassword: 'تکرار رمز عبور',
  confirmPlaceholder: 'یک بار دیگر وارد کنید',
  submit: 'ذخیرهٔ رمز عبور',
  saving: 'در حال ذخیره…',
  savedShort: 'رمز عبور ذخیره شد',
  saved: 'رمز عبور تازه‌تان ثبت شد. حالا می‌توانید با آن وارد شوید.',
  invalidHelp: 'لینک تازه‌ای بخواهید و آن را در همین مرورگر باز کنید.',
  backToSignIn: 'بازگشت به ورود',
  remembered: 'یادتان آمد؟',
  signIn: 'وارد شوید',
  errors: {
    wrongBrowser: 'لینک را در همان مرورگری باز کنید که درخواستش را داده‌اید.',
    expired: 'این لینک منقضی شده یا قبلاً استفاده شده است.',
    noSession: 'این لینک کار نمی‌کند. لینک تازه‌ای بخواهید.',
    samePassword: 'رمزی انتخاب کنید که با رمز قبلی فرق داشته باشد.',
    tooShort: 'رمز عبور باید دست‌کم 6 کاراکتر باشد.',
    mismatch: 'دو رمز عبور یکی نیستند.',
  },
  actions: {
    needEmail: 'اول ایمیلتان را وارد کنید.',
    sent: 'لینک بازیابی رمز را به {{email}} فرستادیم. اگر می‌توانید آن را در همین مرورگر باز کنید؛ گاهی لینک فقط همان‌جا کار می‌کند که درخواستش را داده‌اید.',
  },
};
