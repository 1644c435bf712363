export const exportPage = {
  title: 'Export data',
  comingSoon: 'Exporting your data is coming soon.',
  backToProfile: 'Back to profile',
};
