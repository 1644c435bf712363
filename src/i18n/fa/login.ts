import type { StringDictionary } from '@/i18n/textKeys';

export const login: StringDictionary['login'] = {
  pageTitle: 'ورود',
  pageDescription:
    'وارد Vondrel شوید تا فیلم‌ها و سریال‌هایتان را دنبال کنید، فهرست تماشا بسازید و از همان‌جا که مانده بودید ادامه دهید.',
  emailLabel: 'ایمیل',
  emailPlaceholder: 'ایمیل خود را وارد کنید',
  passwordLabel: 'رمز عبور',
  passwordPlaceholder: 'رمز عبور را وارد کنید',
  forgotPassword: 'رمز عبور را فراموش کرده‌اید؟',
  sendingResetLink: 'در حال فرستادن لینک…',
  continue: 'ادامه',
  signingIn: 'در حال ورود…',
  orContinueWith: 'یا ورود با',
  continueWithApple: 'ورود با اپل',
  continueWithGoogle: 'ورود با گوگل',
  redirecting: 'در حال انتقال…',
  noAccount: 'حساب ندارید؟',
  signUp: 'ثبت‌نام',
  showPassword: 'نمایش رمز عبور',
  hidePassword: 'پنهان کردن رمز عبور',
  errors: {
    title: 'خطا',
    missingCredentials: 'ایمیل و رمز عبور را وارد کنید.',
    loginFailed: 'ورود انجام نشد',
    resetTitle: 'بازیابی رمز عبور',
    resetEnterEmail:
      'اول ایمیلتان را در کادر بالا بنویسید، بعد روی «رمز عبور را فراموش کرده‌اید؟» بزنید.',
    resetFailed: 'بازیابی رمز انجام نشد',
    checkInbox: 'صندوق ایمیلتان را ببینید',
    resetSent:
      'لینک بازیابی رمز را به {{email}} فرستادیم. لینک در مرورگر باز می‌شود و همان‌جا می‌توانید رمز تازه بگذارید.',
    googleSignInFailed: 'ورود با گوگل انجام نشد',
    supabaseNotConfigured: 'تنظیمات Supabase برای این نسخه کامل نیست.',
    googleCallback:
      'ورود با گوگل کامل نشد. مطمئن شوید {{siteUrl}}/auth/callback در Redirect URLs تنظیمات Supabase هست و دوباره امتحان کنید.',
  },
};
