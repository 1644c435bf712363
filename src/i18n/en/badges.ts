export const badges = {
  title: 'Badges',
  progressEyebrow: 'Your Progress',
  progressTitle: '{{earned}} / {{total}} Badges Earned',
  earned: 'Earned',
  earnedBadgesTitle: 'Earned Badges',
  earnedBadgesSubtitle: "Achievements you've unlocked.",
  lockedBadgesTitle: 'Locked Badges',
  lockedBadgesSubtitle: 'Keep tracking — progress updates live.',
  emptyFilter: 'No badges in this filter yet.',
  footerHint: 'New badges coming soon! Keep tracking and stay motivated.',
  loadFailed: "Couldn't load badges",
  tabs: {
    all: 'All',
    earned: 'Earned',
    locked: 'Locked',
  },
  reward: {
    welcomeTitle: 'Welcome to Vondrel!',
    welcomeBody:
      "Based on your imported history, you've already earned {{count}} badges. Let's see what you've unlocked.",
    continue: 'Continue',
    earnedEyebrow: 'Badge Earned',
    skip: 'Skip',
    viewAll: 'View All',
    done: 'Done',
    counter: '{{current}} / {{total}}',
  },
  categories: {
    watching: {
      title: 'Watching',
      subtitle: 'Start tracking your journey.',
    },
    tv: {
      title: 'TV Shows',
      subtitle: 'Complete core TV actions and build your journey.',
    },
    rewatch: {
      title: 'Rewatch',
      subtitle: 'Go back for another round.',
    },
    rating: {
      title: 'Rating',
      subtitle: 'Share what you think.',
    },
    lists: {
      title: 'Lists',
      subtitle: 'Collect and organize titles.',
    },
    activity: {
      title: 'Activity',
      subtitle: 'Keep the streak alive.',
    },
  },
  items: {
    first_step: {
      title: 'First Step',
      description: 'Track your first Movie or TV Show.',
    },
    episode_hunter: {
      title: 'Episode Hunter',
      description: 'Watch 100 Episodes.',
    },
    season_finisher: {
      title: 'Season Finisher',
      description: 'Complete your first Season.',
    },
    series_conqueror: {
      title: 'Series Conqueror',
      description: 'Complete your first TV Show.',
    },
    pilot_addict: {
      title: 'Pilot Addict',
      description: 'Watch the first episode of 50 different series.',
    },
    never_late: {
      title: 'Never Late',
      description: 'Watch an episode within 24 hours after release.',
    },
    critic: {
      title: 'Critic',
      description: 'Rate your first title.',
    },
    collector: {
      title: 'Collector',
      description: 'Create your first custom list.',
    },
    archivist: {
      title: 'Archivist',
      description: 'Have 100 total titles in Watchlist (Movies + TV).',
    },
    streak_7: {
      title: '7 Day Streak',
      description: 'Log watches 7 days in a row.',
    },
    streak_30: {
      title: '30 Day Streak',
      description: 'Log watches 30 days in a row.',
    },
    streak_100: {
      title: '100 Day Streak',
      description: 'Log watches 100 days in a row.',
    },
    streak_365: {
      title: '365 Day Streak',
      description: 'Log watches every day for a year.',
    },
    second_take: {
      title: 'Second Take',
      description: 'Complete your first TV series rewatch.',
    },
    forever_favorite: {
      title: 'Forever Favorite',
      description: 'Fully rewatch a movie for the first time.',
    },
    repeat_offender: {
      title: 'Repeat Offender',
      description: 'Rewatch 5 different titles (movies or series).',
    },
    comfort_watch: {
      title: 'Comfort Watch',
      description: 'Complete 10 rewatch cycles across movies and series.',
    },
  },
};
