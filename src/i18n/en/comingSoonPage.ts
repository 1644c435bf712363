export const comingSoonPage = {
  defaultTitle: 'Coming Soon',
  subtitle: 'This section is on its way. Check back soon.',
};
