import type { StringDictionary } from '@/i18n/textKeys';

export const backdropPicker: StringDictionary['backdropPicker'] = {
  changeBackdrop: 'تغییر کاور',
  groupBackdrop: 'کاور گروه',
  searchPlaceholder: 'جستجوی فیلم یا سریال…',
  searchA11y: 'جستجوی فیلم و سریال',
  clearSearch: 'پاک کردن جستجو',
  useDefault: 'استفاده از کاور پیش‌فرض Vondrel',
  resetting: 'در حال بازنشانی…',
  loadingBackdrops: 'در حال بارگذاری تصویرها…',
  noBackdropsGallery: 'برای این عنوان تصویر پس‌زمینه‌ای پیدا نشد.',
  noResults: 'فیلم یا سریالی پیدا نشد.',
  backToSearch: 'بازگشت به جستجو',
  back: 'بازگشت',
  mediaType: {
    movie: 'فیلم',
    tvShow: 'سریال',
  },
  alerts: {
    searchFailed: 'جستجو انجام نشد',
    noBackdrops: 'تصویری نیست',
    noBackdropsBody: 'این عنوان در TMDB تصویر پس‌زمینه ندارد.',
    loadImages: 'تصویرها بارگذاری نشد',
    setBackdrop: 'کاور عوض نشد',
    resetBackdrop: 'کاور بازنشانی نشد',
  },
  avatar: {
    choosePhoto: 'انتخاب عکس',
    tabs: {
      movie: 'فیلم‌ها',
      tv: 'سریال‌ها',
      person: 'بازیگران',
    },
    search: {
      movie: 'جستجوی فیلم…',
      tv: 'جستجوی سریال…',
      person: 'جستجوی بازیگر…',
    },
    empty: {
      popular: 'چهره‌های محبوب اینجا می‌آیند. هر کس را خواستید جستجو کنید.',
      noResults: 'چیزی پیدا نشد.',
      searchArt: 'برای پیدا کردن تصویر جستجو کنید.',
    },
    alerts: {
      loadPeople: 'چهره‌ها بارگذاری نشد',
      noPosters: 'پوستری نیست',
      noPostersBody: 'این عنوان در TMDB پوستر ندارد.',
      noPhotos: 'عکسی نیست',
      noPhotosBody: 'این شخص در TMDB عکس ندارد.',
      useImage: 'این تصویر قابل استفاده نیست',
      missingUrl: 'نشانی تصویر پیدا نشد.',
    },
  },
};
