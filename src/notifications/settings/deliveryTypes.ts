import { type NotificationType, timeToMinutes } from '@/core/notifications/deliveryRules';
import { dateText } from '@/core/values/dateText';
import type { Translate } from '@/i18n/textKeys';
import type { IconName } from '@/ui/iconName';
import type { ThemePalette } from '@/ui/theme/theme';

/** The rows of the delivery table, in order. Goal reminders have their switches with the goal. */
const NOTIFICATION_DELIVERY_TYPES = [
  { type: 'tv_new_episodes', icon: 'tv-outline', tintKey: 'accent' },
  { type: 'tv_new_series', icon: 'sparkles-outline', tintKey: 'accent' },
  { type: 'movie_theater_releases', icon: 'film-outline', tintKey: 'primary' },
  { type: 'movie_digital_releases', icon: 'play-circle-outline', tintKey: 'success' },
  { type: 'new_trailers', icon: 'videocam-outline', tintKey: 'primary' },
  { type: 'cinemascore_grade', icon: 'ellipse-outline', tintKey: 'primary' },
  { type: 'badge_unlocked', icon: 'ribbon-outline', tintKey: 'accent' },
  { type: 'watch_feedback', icon: 'star-outline', tintKey: 'primary' },
  { type: 'xp_activity', icon: 'flash-outline', tintKey: 'primary' },
  { type: 'level_up', icon: 'arrow-up-outline', tintKey: 'primary' },
  { type: 'new_follower', icon: 'person-outline', tintKey: 'primary' },
  { type: 'followed_updates', icon: 'heart-outline', tintKey: 'accent' },
  { type: 'feed_like', icon: 'heart-outline', tintKey: 'primary' },
  { type: 'feed_comment', icon: 'chatbubble-outline', tintKey: 'primary' },
  { type: 'together', icon: 'people-outline', tintKey: 'accent' },
  { type: 'monthly_recap', icon: 'calendar-outline', tintKey: 'primary' },
  { type: 'yearly_recap', icon: 'sparkles-outline', tintKey: 'accent' },
  { type: 'on_this_day', icon: 'time-outline', tintKey: 'primary' },
  { type: 'admin_broadcast', icon: 'megaphone-outline', tintKey: 'primary' },
] as const satisfies { type: NotificationType; icon: IconName; tintKey: keyof ThemePalette }[];

type NotificationDeliveryType = {
  type: NotificationType;
  icon: IconName;
  tint: string;
  title: string;
  subtitle: string;
};

export function getNotificationDeliveryTypes(
  t: Translate,
  palette: ThemePalette,
): NotificationDeliveryType[] {
  return NOTIFICATION_DELIVERY_TYPES.map(({ type, icon, tintKey }) => ({
    type,
    icon,
    tint: palette[tintKey],
    title: t(`settings.notifications.types.${type}.title`),
    subtitle: t(`settings.notifications.types.${type}.subtitle`),
  }));
}

/** A stored time of day as the language writes it: "11:00 PM", "۲۳:۰۰". */
export function localizedQuietTimeLabel(value: unknown, language = 'en'): string {
  const minutes = timeToMinutes(value);
  if (minutes === null) return '—';
  // On this day no clock change skips a time in any zone.
  return dateText(
    new Date(2000, 0, 1, 0, minutes),
    { hour: 'numeric', minute: '2-digit' },
    language.startsWith('fa') ? 'fa-IR' : 'en-US',
  );
}
