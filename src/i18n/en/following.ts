export const following = {
  lede: 'The people, studios and services you follow.',
  filterAria: 'Filter what you follow',
  loadError: 'Could not load what you follow.',
  following: 'Following',
  unavailable: 'Unavailable',
  notInCatalog: "This studio or service isn't in the Vondrel catalog yet.",
  actors: {
    title: 'Actors',
    empty: "You're not following any actors yet.",
  },
  directors: {
    title: 'Directors',
    empty: "You're not following any directors yet.",
  },
  studios: {
    title: 'Studios',
    empty: "You're not following any studios yet.",
  },
  networks: {
    title: 'Streaming Services',
    empty: "You're not following any streaming services yet.",
  },
};
