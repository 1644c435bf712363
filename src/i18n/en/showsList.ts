export const showsList = {
  defaultTitle: 'Shows',
  empty: 'No shows to show yet.',
};
