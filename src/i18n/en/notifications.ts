export const notifications = {
  title: 'Notifications',
  emptyTitle: 'All caught up',
  emptySub: 'New episodes, releases, and followers will show up here.',
  emptySubDevHost: 'New episodes, releases, and followers will show up here.',
  loading: 'Loading notifications…',
  unread: 'Unread',
  loadError: "Couldn't load notifications.",
  watchFeedback: {
    titleEpisode: 'You watched {{title}} {{code}}',
    titleFilm: 'You watched {{title}}',
    body: 'What did you think?',
  },
};
