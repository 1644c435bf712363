import type { StringDictionary } from '@/i18n/textKeys';

export const signup: StringDictionary['signup'] = {
  title: 'حساب خود را بسازید',
  passwordPlaceholder: 'دست‌کم 6 کاراکتر',
  createAccount: 'ساخت حساب',
  continue: 'ادامه',
  creating: 'در حال ساخت…',
  consentBefore:
    'با ساختن حساب می‌پذیرید که Vondrel اطلاعات حساب، سابقهٔ تماشا و فعالیت اجتماعی شما را نگه دارد تا حسابتان همگام بماند و امکانات اجتماعی کار کند. جزئیات در ',
  consentAgreeBefore:
    'می‌پذیرم که Vondrel اطلاعات حساب، سابقهٔ تماشا و فعالیت اجتماعی مرا نگه دارد تا حسابم همگام بماند و امکانات اجتماعی کار کند. جزئیات در ',
  privacyPolicy: 'سیاست حریم خصوصی',
  consentAfter: ' آمده است.',
  hasAccount: 'حساب دارید؟',
  signIn: 'وارد شوید',
  logIn: 'ورود',
  errors: {
    title: 'خطا',
    consentTitle: 'اول موافقت کنید',
    consentBody:
      'پیش از ساختن حساب، تیک موافقت با نگهداری اطلاعات حساب و فعالیتتان در Vondrel را بزنید.',
    consentTick: 'برای ادامه، تیک موافقت را بزنید.',
    missingCredentials: 'ایمیل و رمز عبور را وارد کنید.',
    passwordTooShort: 'رمز عبور باید دست‌کم 6 کاراکتر باشد.',
    signupFailed: 'ثبت‌نام انجام نشد',
    alreadyRegistered: 'این ایمیل از قبل حساب دارد.',
    signedUpTitle: 'ثبت‌نام شد',
    checkInbox: 'اگر تأیید ایمیل فعال باشد، لینکش را در صندوق ایمیلتان پیدا می‌کنید.',
  },
};
