import type { StringDictionary } from '@/i18n/textKeys';

export const episodeFeedback: StringDictionary['episodeFeedback'] = {
  close: 'بستن',
  sheetLabel: {
    episode: 'امتیاز به این قسمت',
    title: 'امتیاز به این عنوان',
  },
  header: {
    rateEpisode: 'امتیاز به این قسمت',
    rateTitle: 'امتیاز به این عنوان',
    hint: 'نظرتان چه بود؟',
  },
  mediaType: {
    movie: 'فیلم',
    series: 'سریال',
    episode: 'قسمت',
  },
  sections: {
    rating: 'امتیاز شما',
    ratingTitle: 'به این عنوان چه امتیازی می‌دهید؟',
    ratingEpisode: 'به این قسمت چه امتیازی می‌دهید؟',
    favoriteCharacter: 'شخصیت محبوب',
    favoriteCharacterQuestion: 'کدام شخصیت را بیشتر دوست داشتید؟',
    emotions: 'چه حسی داشت؟',
    emotionsTitle: 'چه حسی به شما داد؟',
    emotionsEpisode: 'این قسمت چه حسی به شما داد؟',
    comment: 'نظر',
    writeComment: 'نظرتان را بنویسید',
  },
  rating: {
    groupAria: 'امتیاز از 1 تا 10',
    starAria: '{{n}} از 10',
    display: '{{rating}}/10 · {{label}}',
    tapToRate: 'برای امتیاز دادن روی یک ستاره بزنید',
  },
  ratingLabels: {
    '1': 'افتضاح',
    '2': 'بد',
    '3': 'ضعیف',
    '4': 'نه‌چندان خوب',
    '5': 'معمولی',
    '6': 'بد نبود',
    '7': 'خوب',
    '8': 'خیلی خوب',
    '9': 'فوق‌العاده!',
    '10': 'شاهکار!',
  },
  cast: {
    loading: 'در حال بارگذاری بازیگران…',
    empty: 'بازیگری برای این قسمت ثبت نشده است.',
    others: 'دیگران',
  },
  emotions: {
    loved_it: 'عاشقش شدم',
    intense: 'نفس‌گیر',
    emotional: 'احساسی',
    funny: 'بامزه',
    unexpected: 'غیرمنتظره',
    heartwarming: 'دلنشین',
    shocking: 'شوکه‌کننده',
    brilliant: 'درخشان',
  },
  comment: {
    placeholderTitle: 'نظرتان را دربارهٔ این عنوان بنویسید…',
    placeholderEpisode: 'نظرتان را دربارهٔ این قسمت بنویسید…',
  },
  spoilers: {
    label: 'داستان را لو می‌دهد',
    caption: 'اگر نظرتان داستان را لو می‌دهد، این را روشن کنید.',
  },
  actions: {
    skip: 'رد کردن',
    save: 'ذخیره',
    saving: 'در حال ذخیره…',
  },
  footer: {
    dontAsk: 'بعد از هر قسمت نپرس',
    settingsHint: 'هر وقت خواستید از تنظیمات عوضش کنید.',
  },
  errors: {
    saveTitle: 'ذخیره نشد',
    saveMessage: 'دوباره امتحان کنید.',
    saveGeneric: 'ذخیره نشد. دوباره امتحان کنید.',
  },
  shareToFeed: {
    label: 'انتشار در فید',
    caption: 'این امتیاز و نظر در فید دنبال‌کننده‌هایتان دیده شود.',
  },
};
