export const upcomingPage = {
  title: 'Upcoming',
  tabs: {
    tv: 'TV Shows',
    movies: 'Movies',
  },
  empty: {
    tv: 'No upcoming episodes or season premieres from your Watchlist.',
    movies: 'No upcoming releases from your Watchlist.',
  },
  groups: {
    today: 'Today',
    tomorrow: 'Tomorrow',
    thisWeek: 'This Week',
    later: 'Later',
  },
};
