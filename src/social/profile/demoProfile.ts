import type { MediaType } from '@/core/backend/database';

import { type ScreenProfile, seedPublicProfile } from './publicProfile';

const titles = (media_type: MediaType, rows: [id: number, title: string, poster: string][]) =>
  rows.map(([id, title, poster]) => ({ id, title, poster_path: `/${poster}.jpg`, media_type }));

/** Shown when the page is opened without naming a member. */
export const PUBLIC_PROFILE_DEMO: ScreenProfile = {
  ...seedPublicProfile({
    id: 'demo-quorvin',
    username: 'quorvin',
    displayName: 'Quorvin',
    bio: 'Cinephile • Since 2017',
  }),
  isDemo: true,
  verified: true,
  streakDays: 3,
  stats: { moviesWatched: 920, episodesWatched: 12_998, watchTimeLabel: '15mo' },
  compatibility: {
    percent: 87,
    label: 'Great Match!',
    moviesInCommon: 642,
    showsInCommon: 81,
    sharedGenres: ['Sci-Fi', 'Drama'],
    avgRatingDiff: 0.6,
  },
  dna: {
    genres: [
      { key: 'drama', label: 'Drama', pct: 28, color: '#5B8DEF' },
      { key: 'scifi', label: 'Sci-Fi', pct: 15, color: '#9B7BFF' },
      { key: 'action', label: 'Action', pct: 13, color: '#3DCB82' },
      { key: 'comedy', label: 'Comedy', pct: 13, color: '#F7C81D' },
      { key: 'mystery', label: 'Mystery', pct: 11, color: '#FF8A3D' },
      { key: 'others', label: 'Others', pct: 20, color: '#5A5A66' },
    ],
    favoriteGenre: 'Drama',
    favoriteColor: '#5B8DEF',
    genresWatched: 19,
  },
  favoriteMovies: titles('movie', [
    [157336, 'Interstellar', 'gEU2QniE6E77NI6lCU6MxlNBvIx'],
    [155, 'The Dark Knight', 'qJ2tW6WMUDux911r6m7haRef0WH'],
    [438631, 'Dune', 'd5NXSklXo0qyIYkgV94XAgMIckC'],
    [27205, 'Inception', 'oYuLEt3zVCKq57qu2F8dT7NIa6f'],
    [122, 'The Lord of the Rings', 'rCzpDGLbOoPwLjy3OAm5NUPOTrC'],
    [335984, 'Blade Runner 2049', 'gajva2L0rPYkEWjzgFlBXCAVBE5'],
    [329865, 'Arrival', 'x2FJsf1ElAgr63Y3PNPtJrcmpoe'],
    [872585, 'Oppenheimer', '8Gxv8gSFCU0XGDykEGv7zR1n2ua'],
  ]),
  favoriteShows: titles('tv', [
    [1396, 'Breaking Bad', 'ggFHVNu6YYI5L9pCfOacjizRGt'],
    [1399, 'Game of Thrones', '1XS1oqL89opfnbLl8WnZY1O1uJx'],
    [100088, 'The Last of Us', 'uKvVjHNqB5VmOrdxqAt2F7J78ED'],
    [66732, 'Stranger Things', '49WJfeN0moxb9IPfGn8AIqMGskD'],
    [136315, 'The Bear', 'sHFlbKS3WLqMnp9t2ghADIJFnuQ'],
  ]),
  badges: [
    { id: 'first_step', title: 'First Step', icon: 'sparkles' },
    { id: 'collector', title: 'Collector', icon: 'disc-outline' },
    { id: 'episode_hunter', title: 'Episode Hunter', icon: 'tv-outline' },
    { id: 'on_fire', title: 'On Fire', icon: 'flame' },
    { id: 'weekend_warrior', title: 'Weekend Warrior', icon: 'film-outline' },
    { id: 'top_rated', title: 'Top Rated', icon: 'trophy' },
  ],
};
