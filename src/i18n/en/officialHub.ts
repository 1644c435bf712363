export const officialHub = {
  title: 'Official Lists',
  subtitle: 'Curated by Vondrel. Handpicked collections from our editors and live data from TMDB.',
  fallbackTitle: 'Official Lists',
  emptyCategory: 'No lists in this category yet.',
  backToExplore: 'Explore',
  list_one: 'list',
  list_other: 'lists',
  collectionsFilterAria: 'Filter collections',
  cultureFilters: {
    all: 'All',
    anime: 'Anime',
    kdrama: 'K-Drama',
  },
  hubs: {
    genres: {
      title: 'Genres',
      description: 'Action, Comedy, Thriller and more',
    },
    streaming: {
      title: 'Streaming',
      description: 'Best on Netflix, Disney+, Prime Video and more',
    },
    awards: {
      title: 'Awards & Rankings',
      description: 'Oscar, BAFTA, Emmy and more',
    },
    collections: {
      title: 'Collections',
      description: 'All-time classics, hidden gems and more',
    },
    official: {
      title: 'Official Lists',
      description: 'IMDb charts & official rankings',
    },
  },
};
