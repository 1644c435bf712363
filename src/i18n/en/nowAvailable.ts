export const nowAvailable = {
  title: 'Now Available',
  watchNow: 'Watch Now',
  newSeason: 'New Season',
  movie: 'Movie',
  emptyTitle: 'Nothing new yet',
  emptySub: 'Premieres and releases from your Watchlist will appear here the moment they arrive.',
};
