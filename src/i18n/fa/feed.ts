import type { StringDictionary } from '@/i18n/textKeys';

export const feed: StringDictionary['feed'] = {
  member: 'کاربر',
  you: 'شما',
  loading: 'در حال بارگذاری فید',
  tabs: {
    forYou: 'برای شما',
    following: 'دنبال‌شده‌ها',
    ariaLabel: 'فید',
  },
  empty: {
    waitingTitle: 'فید منتظر شماست.',
    waitingBody: 'چیزی تماشا کنید، حستان را بگویید و گفت‌وگو را شروع کنید.',
    followingTitle: 'هنوز چیزی اینجا نیست.',
    followingBody: 'دیگران را دنبال کنید تا امتیازها، واکنش‌ها و نقدهایشان را ببینید.',
  },
  errors: {
    loadFailed: 'فید بارگذاری نشد',
  },
  comments: {
    title: 'نظرها',
    titleWithCount: 'نظرها · {{count}}',
    dialogLabel: 'نظرهای این پست',
    emptyTitle: 'هنوز نظری نیست',
    emptyBody: 'اولین نفری باشید که نظر می‌دهد.',
    placeholder: 'نظرتان را بنویسید…',
    inlineLabel: 'نوشتن نظر',
    viewAll: 'دیدن هر {{count}} نظر',
    close: 'بستن نظرها',
  },
  actions: {
    like: 'پسندیدن',
    unlike: 'برداشتن پسند',
    likeComment: 'پسندیدن نظر',
    unlikeComment: 'برداشتن پسند نظر',
    reply: 'پاسخ به نظر',
    comment: 'نظر دادن',
    sendComment: 'ارسال نظر',
    more: 'بیشتر',
    follow: 'دنبال کردن',
    unfollow: 'لغو دنبال کردن',
    hideFromFeed: 'پنهان کردن از فید',
  },
};
