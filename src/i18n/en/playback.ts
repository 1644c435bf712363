export const playback = {
  thisTitle: 'this',
  episodesInProgress_one: '1 episode in progress',
  episodesInProgress_other: '{{count}} episodes in progress',
  moviesInProgress_one: '1 movie in progress',
  moviesInProgress_other: '{{count}} movies in progress',
  inProgressTitle: 'Episodes you are part-way through',
  inProgressBadge_one: '1 in progress',
  inProgressBadge_other: '{{count}} in progress',
  noun: {
    episode: 'episode',
    film: 'film',
  },
  state: {
    watching: 'Watching',
    paused: 'Paused',
  },
  action: {
    start: 'Start watching {{what}}',
    pause: 'Pause {{what}}',
    resume: 'Resume {{what}}',
  },
  seek: {
    aria: 'Position in the {{noun}}',
    valueText: '{{position}} of {{total}}',
  },
  error: {
    generic: 'Something went wrong.',
  },
};
