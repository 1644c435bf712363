import type { StringDictionary } from '@/i18n/textKeys';

export const playlists: StringDictionary['playlists'] = {
  title: 'پلی‌لیست‌های من',
  backToProfile: 'بازگشت به پروفایل',
  lede: 'تریلرها و کلیپ‌هایی که ذخیره کرده‌اید.',
  loadError: 'پلی‌لیست‌ها بارگذاری نشد.',
  emptyTitle: 'هنوز پلی‌لیستی ندارید',
  empty: 'سریال یا فیلمی را باز کنید، به بخش ویدیوها بروید و «Add to playlist» را بزنید.',
  addToPlaylist: 'افزودن به پلی‌لیست',
  public: 'عمومی',
  private: 'خصوصی',
  video_one: 'ویدیو',
  video_other: 'ویدیو',
  detail: {
    backToPlaylists: 'بازگشت به پلی‌لیست‌ها',
    defaultTitle: 'پلی‌لیست',
    empty: 'این پلی‌لیست خالی است. از بخش ویدیوهای هر عنوان ویدیو اضافه کنید.',
    videosAria: 'ویدیوهای این پلی‌لیست',
    deleteTitle: 'پلی‌لیست حذف شود؟',
    deleteFallback: 'این پلی‌لیست',
    removeTitle: 'ویدیو برداشته شود؟',
    removeFallback: 'این ویدیو',
    deleteError: 'حذف نشد.',
  },
};
