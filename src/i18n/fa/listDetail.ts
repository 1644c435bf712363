import type { StringDictionary } from '@/i18n/textKeys';

export const listDetail: StringDictionary['listDetail'] = {
  "backToLists": "فهرست‌های من",
  "backToExplore": "جستجو",
  "defaultTitle": "فهرست",
  "officialList": "فهرست رسمی",
  "notFound": "این فهرست بارگذاری نشد.",
  "empty": "این فهرست خالی است.",
  "addMovies": "+ افزودن فیلم به این فهرست",
  "loadMore": "نمایش بیشتر ({{count}})",
  "liveList": "فهرست زنده",
  "titles": "{{count}} عنوان",
  "meta": {
    "public": "عمومی",
    "private": "خصوصی",
    "title_one": "عنوان",
    "title_other": "عنوان",
    "live": "زنده",
    "by": "ساختهٔ \u2068{{owner}}\u2069"
  },
  "import": {
    "from": "واردشده از {{source}}",
    "imdb": "واردشده از IMDb"
  },
  "stats": {
    "aria": "آمار فهرست",
    "movie_one": "فیلم",
    "movie_other": "فیلم",
    "show_one": "سریال",
    "show_other": "سریال",
    "title_one": "عنوان",
    "title_other": "عنوان",
    "avgRating": "میانگین امتیاز",
    "year": "سال",
    "years": "سال‌ها"
  },
  "actions": {
    "edit": "ویرایش",
    "follow": "دنبال کردن",
    "following": "دنبال می‌کنید",
    "unfollow": "دنبال نکردن",
    "delete": "حذف",
    "deleteList": "حذف فهرست",
    "deleteListTitle": "حذف فهرست",
    "deleteConfirm": "«{{title}}» برای همیشه حذف می‌شود. این کار برگشت‌پذیر نیست.",
    "save": "ذخیره",
    "saveChanges": "ذخیرهٔ تغییرات",
    "editList": "ویرایش فهرست",
    "deleting": "در حال حذف…",
    "saving": "در حال ذخیره…",
    "open": "باز کردن",
    "remove": "حذف از فهرست",
    "moreOptions": "گزینه‌های بیشتر",
    "shareList": "اشتراک‌گذاری فهرست",
    "share": "اشتراک‌گذاری",
    "sharePrivateTitle": "فهرست خصوصی",
    "sharePrivateBody": "برای اشتراک‌گذاری با دیگران، این فهرست را عمومی کنید.",
    "shareHintPublic": "هر کس پیوند را داشته باشد این فهرست را می‌بیند.",
    "linkCopied": "پیوند کپی شد",
    "listFallback": "فهرست",
    "titleFallback": "عنوان"
  },
  "planToWatch": {
    "add": "افزودن به «برای تماشا»",
    "remove": "حذف از «برای تماشا»",
    "plan": "برای تماشا",
    "removedFrom": "«{{title}}» از «برای تماشا» حذف شد",
    "alreadyInLibrary": "«{{title}}» از قبل در کتابخانهٔ شماست",
    "added": "✓ «{{title}}» به «برای تماشا» اضافه شد"
  },
  "mediaBadge": {
    "movie": "فیلم",
    "show": "سریال"
  },
  "sort": {
    "sortBy": "ترتیب:",
    "custom": "دلخواه",
    "arrangeBy": "مرتب‌سازی",
    "arrangeByTitle": "مرتب‌سازی بر اساس"
  },
  "arrange": {
    "default": "پیش‌فرض",
    "name": "نام",
    "releaseDate": "تاریخ انتشار",
    "az": "الف تا ی",
    "za": "ی تا الف",
    "newest": "اول تازه‌ترین",
    "oldest": "اول قدیمی‌ترین"
  },
  "view": {
    "grid": "نمای شبکه‌ای",
    "list": "نمای فهرستی"
  },
  "errors": {
    "update": "تغییر ذخیره نشد. دوباره تلاش کنید.",
    "add": "اضافه نشد. دوباره تلاش کنید.",
    "delete": "این فهرست حذف نشد.",
    "save": "تغییرات ذخیره نشد.",
    "follow": "تغییر ذخیره نشد. دوباره تلاش کنید."
  }
};
