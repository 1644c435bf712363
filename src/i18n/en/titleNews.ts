export const titleNews = {
  readMore: 'Read more',
  more: 'Load more',
  loading: 'Loading…',
  empty: 'No news about this title yet.',
};
