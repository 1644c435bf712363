export const settings = {
  language: {
    title: 'Language',
    label: 'App language',
    fa: 'فارسی',
    en: 'English',
    hint: 'Persian uses right-to-left layout. English uses left-to-right.',
    restartTitle: 'Restart required',
    restartBody: 'Close and reopen Vondrel to apply the new layout direction.',
  },
  notifications: {
    title: 'Notifications',
    loading: 'Loading settings…',
    backToProfile: 'Back to profile',
    masterSubtitle: 'Manage how and when you receive notifications from Vondrel.',
    sections: {
      delivery: 'DELIVERY',
      deliverySubtitle: 'Choose where you want to receive each type of notification.',
      quietHours: 'QUIET HOURS',
      quietHoursSubtitle: 'Pause push notifications during this time.',
      app: 'APP',
    },
    matrix: {
      inApp: 'In-App',
      inAppHint: '(Vondrel)',
      push: 'Push',
      pushHint: '(Device)',
    },
    quietHours: {
      enable: 'Enable Quiet Hours',
      enableHint: 'Push notifications will be silenced.',
      from: 'From',
      to: 'To',
      sheetFrom: 'Quiet Hours — From',
      sheetTo: 'Quiet Hours — To',
    },
    badge: {
      title: 'Show Badge Count',
      subtitle: 'Display the number of unread notifications on the app icon.',
    },
    errors: {
      loadTitle: "Couldn't load settings",
      saveTitle: "Couldn't save",
    },
    types: {
      tv_new_episodes: {
        title: 'New Episodes',
        subtitle: 'Get notified when new episodes are available for shows you follow.',
      },
      tv_new_series: {
        title: 'New Series',
        subtitle: 'Get notified when new TV series premiere.',
      },
      movie_theater_releases: {
        title: 'Theater Releases',
        subtitle: 'Get notified when movies in your watchlist are released in theaters.',
      },
      movie_digital_releases: {
        title: 'Digital Releases',
        subtitle: 'Get notified when movies in your watchlist are available digitally.',
      },
      new_trailers: {
        title: 'New Trailers',
        subtitle: 'Get notified when a new trailer drops for titles you track.',
      },
      cinemascore_grade: {
        title: 'CinemaScore Grades',
        subtitle: 'Get notified when a movie receives a CinemaScore audience grade.',
      },
      badge_unlocked: {
        title: 'Badge Unlocks',
        subtitle: 'Get notified when you earn a new badge.',
      },
      xp_activity: {
        title: 'XP Activity',
        subtitle: 'Show a notification when you earn XP.',
      },
      level_up: {
        title: 'Level Up',
        subtitle: 'Notify me when you reach a new Vondrel Level.',
      },
      new_follower: {
        title: 'New Followers',
        subtitle: 'Get notified when someone follows you.',
      },
      followed_updates: {
        title: 'Following updates',
        subtitle:
          'Trailers, premieres, theatrical/digital releases, and streaming additions for people, studios, networks, and services you follow.',
      },
      feed_like: {
        title: 'Feed Likes',
        subtitle: 'When someone likes your Feed post.',
      },
      feed_comment: {
        title: 'Feed Comments',
        subtitle: 'When someone comments on your Feed post.',
      },
      together: {
        title: 'Together Notification',
        subtitle: 'Polls, title picks, Watch Night schedule, and watch start/end in your groups.',
      },
      monthly_recap: {
        title: 'Monthly Recap',
        subtitle: 'Get notified when your monthly watching recap is ready.',
      },
      yearly_recap: {
        title: 'Yearly Recap',
        subtitle: 'Get notified when your yearly watching recap is ready.',
      },
      on_this_day: {
        title: 'On This Day',
        subtitle: 'Get reminded when a year ago you watched a movie or finished a series.',
      },
      admin_broadcast: {
        title: 'Announcements',
        subtitle: 'Get notified about Vondrel news and updates from the team.',
      },
      watch_feedback: {
        title: 'Rate what you watched',
        subtitle: 'After a play timer finishes, ask what you thought of the episode or film.',
      },
    },
  },
};
