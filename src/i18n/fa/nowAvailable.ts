import type { StringDictionary } from '@/i18n/textKeys';

export const nowAvailable: StringDictionary['nowAvailable'] = {
  title: 'تازه رسیده‌ها',
  watchNow: 'تماشا',
  newSeason: 'فصل تازه',
  movie: 'فیلم',
  emptyTitle: 'هنوز چیز تازه‌ای نیست',
  emptySub: 'شروع فصل‌ها و انتشارهای فهرست تماشایتان، همین که برسند اینجا دیده می‌شوند.',
};
