export const favorites = {
  title: 'Favorites',
  lede: 'The movies and shows you love most.',
  favoriteMovies: 'Favorite Movies',
  favoriteShows: 'Favorite Shows',
  exploreTitles: 'Explore titles',
  loadError: 'Could not load your favorites.',
  untitled: 'Untitled',
  movie: 'Movie',
  tvShow: 'TV Show',
  tabs: {
    all: 'All',
    movies: 'Movies',
    shows: 'Shows',
  },
  empty: {
    all: 'No favorites yet. Heart a title on its detail page.',
    movies: 'No favorite movies yet. Heart a movie on its detail page.',
    shows: 'No favorite shows yet. Heart a show on its detail page.',
  },
};
