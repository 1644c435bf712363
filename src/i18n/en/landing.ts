export const landing = {
  meta: {
    title: 'Vondrel — Track movies and TV shows',
    description:
      'Tick episodes, plan what to watch next, follow new releases and share your taste with friends.',
  },
  nav: {
    primary: 'Main navigation',
    features: 'Features',
    watchlists: 'Watchlists',
    download: 'Download',
    signIn: 'Sign in',
    openMenu: 'Open menu',
    closeMenu: 'Close menu',
  },
  hero: {
    aria: 'Introduction',
    badge: 'Movies and TV, in one place',
    titleLine1: 'Never lose',
    titleLine2: 'your place',
    titleAccent: 'again.',
    description:
      'Vondrel remembers every episode you watch, tells you what is next and keeps your watchlist ready for tonight.',
    cta: 'Start tracking',
  },
  features: {
    title: 'Everything you watch, in order',
    lead: 'From the first episode to the last credit, Vondrel keeps up with you.',
    trackEverything: {
      title: 'Track everything',
      description: 'Tick episodes and movies in one tap and pick up exactly where you left off.',
    },
    realTimeUpdates: {
      title: 'Real-time updates',
      description: 'New episodes, premieres and digital releases reach you the day they arrive.',
    },
    discoverMore: {
      title: 'Discover more',
      description: 'Browse by genre, network or mood and see what your friends are watching.',
    },
    watchJourney: {
      title: 'Your watch journey',
      description: 'Goals, badges and recaps turn your evenings into a story worth keeping.',
    },
  },
  watchlist: {
    titleLine1: 'One watchlist',
    titleLine2: 'for every',
    titleAccent: 'evening.',
    lead: 'Save what you want to see, sort it your way and share lists with the people you watch with.',
    cta: 'Build your watchlist',
  },
  cta: {
    badge: 'Free to use',
    title: 'Ready for the next episode?',
    description: 'Create your account and bring your library along. It takes a minute.',
    button: 'Get Vondrel',
  },
  footer: {
    privacy: 'Privacy',
    terms: 'Terms',
    support: 'Support',
    contact: 'Contact',
    copyright: '© Vondrel. All rights reserved.',
  },
  phone: {
    watchlist: 'Watchlist',
    seen: 'Seen',
    favs: 'Favorites',
    inDays: 'IN {{count}} DAYS',
    trailerBadge: 'TRAILER',
    watchedBadge: 'WATCHED',
    all: 'All',
    movies: 'Movies',
    shows: 'Shows',
  },
};
