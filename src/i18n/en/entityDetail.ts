export const entityDetail = {
  backToExplore: 'Explore',
  notFound: "This couldn't be loaded.",
  following: 'Following',
  follow: 'Follow',
  favorite: 'Favorite',
  newOnly: 'New only',
  newBadge: 'NEW',
  loadMore: 'Load more',
  loading: 'Loading…',
  variants: {
    trending: 'Trending',
    latest: 'Recently Added',
    all: 'All',
  },
  mediaFilters: {
    all: 'All',
    movie: 'Movies',
    tv: 'TV Shows',
  },
  planToWatch: {
    add: 'Add to Plan to Watch',
    remove: 'Remove from Plan to Watch',
  },
  empty: {
    noNewArrivals: 'No new arrivals in the last 30 days.',
    noRecentlyAdded: 'No recently added titles yet.',
    nothingFound: 'Nothing found right now.',
    noTitles: 'No titles yet.',
  },
  errors: {
    update: 'Could not update. Try again.',
    add: 'Could not add. Try again.',
  },
  aria: {
    variant: 'Titles to show',
    media: 'Media type',
    newOnly: 'Show only new titles',
  },
};
