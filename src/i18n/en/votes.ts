export const votes = {
  title: 'Votes',
  lede: 'Every score you have given.',
  empty: 'No votes yet. Tap the Vondrel score on a title, or rate an episode after you watch it.',
  loadError: 'Could not load your votes.',
};
