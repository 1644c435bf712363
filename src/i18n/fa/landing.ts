import type { StringDictionary } from '@/i18n/textKeys';

export const landing: StringDictionary['landing'] = {
  meta: {
    title: '\u200FVondrel — همراه فیلم‌ها و سریال‌های شما',
    description:
      'قسمت‌ها را تیک بزنید، برای تماشای بعدی برنامه بریزید، از تازه‌ها باخبر شوید و سلیقه‌تان را با دوستان در میان بگذارید.',
  },
  nav: {
    primary: 'منوی اصلی',
    features: 'امکانات',
    watchlists: 'فهرست‌های تماشا',
    download: 'دریافت',
    signIn: 'ورود',
    openMenu: 'باز کردن منو',
    closeMenu: 'بستن منو',
  },
  hero: {
    aria: 'معرفی',
    badge: 'فیلم و سریال، همه یک‌جا',
    titleLine1: 'دیگر هیچ‌وقت',
    titleLine2: 'یادتان نمی‌رود',
    titleAccent: 'کجا بودید.',
    description:
      '\u200FVondrel هر قسمتی را که دیده‌اید به یاد دارد، می‌گوید بعدی کدام است و فهرست تماشای امشبتان را آماده نگه می‌دارد.',
    cta: 'شروع کنید',
  },
  features: {
    title: 'هرچه می‌بینید، مرتب و سر جایش',
    lead: 'از قسمت اول تا آخرین تیتراژ، Vondrel کنارتان است.',
    trackEverything: {
      title: 'همه‌چیز را دنبال کنید',
      description:
        'قسمت‌ها و فیلم‌ها را با یک لمس تیک بزنید و از همان‌جا که مانده بودید ادامه دهید.',
    },
    realTimeUpdates: {
      title: 'خبرهای به‌موقع',
      description: 'قسمت تازه، شروع پخش و انتشار دیجیتال را همان روز خبر می‌گیرید.',
    },
    discoverMore: {
      title: 'بیشتر کشف کنید',
      description: 'بر اساس ژانر، شبکه یا حال‌وهوا بگردید و ببینید دوستانتان چه می‌بینند.',
    },
    watchJourney: {
      title: 'مسیر تماشای شما',
      description: 'هدف‌ها، نشان‌ها و مرورها از شب‌های تماشایتان داستانی ماندنی می‌سازند.',
    },
  },
  watchlist: {
    titleLine1: 'یک فهرست تماشا',
    titleLine2: 'برای',
    titleAccent: 'هر شب.',
    lead: 'هرچه می‌خواهید ببینید ذخیره کنید، به سلیقهٔ خودتان بچینید و فهرست‌ها را با هم‌تماشایی‌هایتان به اشتراک بگذارید.',
    cta: 'فهرستتان را بسازید',
  },
  cta: {
    badge: 'رایگان',
    title: 'برای قسمت بعدی آماده‌اید؟',
    description:
      'حسابتان را بسازید و کتابخانه‌تان را با خودتان بیاورید. یک دقیقه بیشتر طول نمی‌کشد.',
    button: 'دریافت Vondrel',
  },
  footer: {
    privacy: 'حریم خصوصی',
    terms: 'شرایط استفاده',
    support: 'پشتیبانی',
    contact: 'تماس با ما',
    copyright: '\u200F© Vondrel. همهٔ حقوق محفوظ است.',
  },
  phone: {
    watchlist: 'فهرست تماشا',
    seen: 'دیده‌شده',
    favs: 'موردعلاقه‌ها',
    inDays: '{{count}} روز دیگر',
    trailerBadge: 'تریلر',
    watchedBadge: 'دیده‌شده',
    all: 'همه',
    movies: 'فیلم‌ها',
    shows: 'سریال‌ها',
  },
};
