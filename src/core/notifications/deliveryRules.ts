/** The kinds of notification, by the names that the backend stores. */
export const NOTIFICATION_TYPES = {
  TV_NEW_EPISODES: 'tv_new_episodes',
  TV_NEW_SERIES: 'tv_new_series',
  MOVIE_THEATER_RELEASES: 'movie_theater_releases',
  MOVIE_DIGITAL_RELEASES: 'movie_digital_releases',
  CINEMASCORE_GRADE: 'cinemascore_grade',
  NEW_TRAILERS: 'new_trailers',
  BADGE_UNLOCKED: 'badge_unlocked',
  NEW_FOLLOWER: 'new_follower',
  FEED_LIKE: 'feed_like',
  FEED_COMMENT: 'feed_comment',
  TOGETHER: 'together',
  MONTHLY_RECAP: 'monthly_recap',
  YEARLY_RECAP: 'yearly_recap',
  ON_THIS_DAY: 'on_this_day',
  ADMIN_BROADCAST: 'admin_broadcast',
  FOLLOWED_UPDATES: 'followed_updates',
  XP_ACTIVITY: 'xp_activity',
  LEVEL_UP: 'level_up',
  GOAL_REMINDERS: 'goal_reminders',
  WATCH_FEEDBACK: 'watch_feedback',
} as const;

/**
 * Derived from the values above, so a kind added there also becomes required in the `types`
 * record.
 */
export type NotificationType = (typeof NOTIFICATION_TYPES)[keyof typeof NOTIFICATION_TYPES];

export type NotificationTypeSetting = { in_app_enabled: boolean; push_enabled: boolean };

/** The bounds are local times of day, "HH:MM:SS"; the end is exclusive. */
export type QuietHours = {
  quiet_hours_enabled: boolean;
  quiet_hours_from: string;
  quiet_hours_to: string;
};

export type GeneralSettings = QuietHours & {
  notifications_enabled: boolean;
  badge_enabled: boolean;
};

/**
 * Known types must have switches; any other name may lack them, so a lookup by plain string has to
 * allow for undefined.
 */
export type NotificationSettingsRecord = GeneralSettings & {
  types: Record<NotificationType, NotificationTypeSetting> &
    Partial<Record<string, NotificationTypeSetting>>;
};

/**
 * Stored values are laid over these. The keys also serve as the list of general settings that may
 * be saved: an update with a key missing here is rejected.
 */
export const DEFAULT_SETTINGS: GeneralSettings = {
  notifications_enabled: true,
  quiet_hours_enabled: false,
  quiet_hours_from: '23:00:00',
  quiet_hours_to: '07:00:00',
  badge_enabled: true,
};

/** The minute of the day; null for anything that is no time of day. */
export function timeToMinutes(value: unknown): number | null {
  // Anchored only at the start, so seconds are ignored: "07:30:59" gives 450. A one-digit hour is
  // accepted too.
  const match = typeof value === 'string' && /^(\d{1,2}):(\d{2})/.exec(value);
  if (!match) return null;
  const [hour, minute] = [Number(match[1]), Number(match[2])];
  // Null rather than 0 marks a bad value, because 0 is midnight. "24:00:00" is therefore null, not
  // the end of the day.
  return hour > 23 || minute > 59 ? null : hour * 60 + minute;
}

export function isWithinQuietHours(
  settings: QuietHours | null | undefined,
  now = new Date(),
): boolean {
  if (!settings?.quiet_hours_enabled) return false;
  const from = timeToMinutes(settings.quiet_hours_from);
  const to = timeToMinutes(settings.quiet_hours_to);
  // Compared with null explicitly, since midnight is a valid 0. Equal bounds mean an empty window,
  // not a whole day.
  if (from === null || to === null || from === to) return false;
  const minute = now.getHours() * 60 + now.getMinutes();
  // A window that starts later than it ends runs over midnight, so either side is enough. From
  // 23:00 to 07:00 is 1380 to 420: minute 419 is quiet, 420 is not.
  return from < to ? minute >= from && minute < to : minute >= from || minute < to;
}

/** Whether the settings allow a type on a channel. Quiet hours silence only "push". */
export function canDeliver(
  settings: NotificationSettingsRecord | null | undefined,
  type: string,
  channel: 'in_app' | 'push',
  now = new Date(),
): boolean {
  // The main switch rules both channels, and settings that are absent deliver nothing.
  if (!settings?.notifications_enabled) return false;
  const switches = settings.types?.[type];
  // Answered before quiet hours are looked at, so in-app entries still arrive at night. A type
  // without switches counts as off.
  if (channel === 'in_app') return !!switches?.in_app_enabled;
  return channel === 'push' && !!switches?.push_enabled && !isWithinQuietHours(settings, now);
}
