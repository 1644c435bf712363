export const preferences = {
  title: 'Preferences',
  backToProfile: 'Back to profile',
  loading: 'Loading preferences…',
  lead: 'Control which catalog filters appear in Shows, and whether Together shows in the bottom bar.',
  errors: {
    load: "Couldn't load preferences",
    save: "Couldn't save",
    loadWeb: "Couldn't load your preferences. Try again.",
    saveWeb: "Couldn't save that change. Try again.",
  },
  sections: {
    showsCategories: 'Shows categories',
    navigation: 'Navigation',
    watching: 'Watching',
    episodes: 'Episodes',
    privacy: 'Privacy',
    home: 'Home',
  },
  labels: {
    anime: 'Anime',
    kdrama: 'K-Drama',
    togetherTab: 'Together tab',
    quickFeedback: 'Quick Feedback after watch',
    unlockAllEpisodes: 'Unlock all episodes',
    privacyData: 'Privacy & data',
    privacyPolicy: 'Privacy policy',
    moodCard: 'Mood check-in card',
  },
  hints: {
    categoriesOn:
      'TV Series stays available so you can still separate mainstream shows from specialty catalogs.',
    categoriesOff: 'Shows will use All only — no category chips.',
    togetherOn: 'Together stays in the bottom bar.',
    togetherOnWeb: 'Together stays in the navigation.',
    togetherOff: 'Together is hidden from the bottom bar. You can still open group links.',
    quickFeedbackOn:
      'After you tick a movie or episode, a compact sheet lets you rate it and share to Feed.',
    quickFeedbackOff: 'Quick Feedback is off. You can still rate titles from their detail pages.',
    unlockOn:
      'You can check any episode, even ones not yet marked as aired — handy when a source (e.g. TMDB) lags behind the real release.',
    unlockOff:
      'Episodes stay locked until their air date. Turn this on to check any episode regardless.',
    moodCardOn:
      'Home asks what you are in the mood for, and turns the answer into tonight’s picks.',
    moodCardOff: 'Hidden from Home. What to Watch still works — open it any time.',
    shareWatchingNowOn:
      'While a title is playing, your name appears in Feed → For you’s “People currently watching”. It disappears the moment it finishes.',
    shareWatchingNowOff:
      'You never appear in “People currently watching”. Pressing play still tracks your own progress as usual.',
    sources:
      'Titles and pictures come from TMDB, streaming services from JustWatch, and air times from TVmaze. This product uses the TMDB API but is not endorsed or certified by TMDB.',
  },
  timeZone: {
    title: 'Time zone',
    yours: 'Your time zone',
    notSet: 'Not set',
    choose: 'Choose a time zone',
    useDevice: 'Use this device ({{zone}})',
    manualNote: 'You chose this time zone yourself.',
    autoNote: "Follows your device's time zone.",
  },
  rows: {
    shareWatchingNow: "Show when I'm watching",
  },
};
