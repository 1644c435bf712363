import { dateText } from '@/core/values/dateText';
import { numberOf, trimmedTextOrNull } from '@/core/values/jsonValues';
import { translateToEnglish } from '@/i18n/i18n';
import type { StringDictionary, Translate } from '@/i18n/textKeys';
import type { IconName } from '@/ui/iconName';

import type { XpEvent, XpEventType } from './xpRules';

const XP_HISTORY_FILTERS = [
  { id: 'all', label: 'All' },
  { id: 'tv', label: 'TV' },
  { id: 'movies', label: 'Movies' },
  { id: 'ratings', label: 'Ratings' },
  { id: 'reviews', label: 'Reviews' },
  { id: 'comments', label: 'Comments' },
] as const;

export type XpFilterId = (typeof XP_HISTORY_FILTERS)[number]['id'];

export type XpToastMessage = { title: string; subtitle: string; message: string };

type EventKind = {
  text: keyof StringDictionary['xp']['events'];
  icon: IconName;
  category: XpFilterId;
};
type EventType = string | null | undefined;
type Award = { xp: unknown; eventType: EventType };
type EventMedia = Partial<Pick<XpEvent, 'event_type' | 'metadata'>> & { eventType?: string };

const KINDS: Partial<Record<string, EventKind>> = {
  episode_watched: { text: 'episodeWatched', icon: 'play-circle-outline', category: 'tv' },
  season_completed: { text: 'seasonCompleted', icon: 'albums-outline', category: 'tv' },
  show_completed: { text: 'showCompleted', icon: 'trophy-outline', category: 'tv' },
  movie_watched: { text: 'movieWatched', icon: 'film-outline', category: 'movies' },
  movie_rated: { text: 'movieRated', icon: 'star-outline', category: 'movies' },
  episode_rated: { text: 'episodeRated', icon: 'star-outline', category: 'tv' },
  show_rated: { text: 'showRated', icon: 'star-outline', category: 'tv' },
  movie_reviewed: { text: 'movieReviewed', icon: 'create-outline', category: 'movies' },
  show_reviewed: { text: 'showReviewed', icon: 'create-outline', category: 'tv' },
  comment_created: { text: 'commentCreated', icon: 'chatbubble-outline', category: 'comments' },
} satisfies Record<XpEventType, EventKind>;

const NAME_FIELDS = ['title', 'name', 'show_name', 'movie_title', 'media_title', 'episode_name'];

/** Undefined stands for the device's locale. */
const localeOf = (language?: string) => (language?.startsWith('fa') ? 'fa-IR' : undefined);

export const xpEventIconName = (type: EventType): IconName =>
  KINDS[type ?? '']?.icon ?? 'flash-outline';

/** No screen calls this. @public */
export const xpEventCategory = (type: EventType): XpFilterId =>
  KINDS[type ?? '']?.category ?? 'all';

export function localizedXpEventLabel(t: Translate, type: EventType): string {
  if (!type) return t('xp.events.fallback');
  const kind = KINDS[type];
  return kind ? t(`xp.events.${kind.text}`) : type.replaceAll('_', ' ');
}

const localizedXpFilterLabel = (t: Translate, id: XpFilterId) => t(`xp.filters.${id}`);

export function localizedXpFilters(t: Translate) {
  return XP_HISTORY_FILTERS.map(({ id }) => ({ id, label: localizedXpFilterLabel(t, id) }));
}

export function localizedBuildXpToastMessage(
  t: Translate,
  { xp, eventType, language }: Award & { language?: string },
): XpToastMessage {
  const count = Math.floor(numberOf(xp)).toLocaleString(localeOf(language));
  const label = localizedXpEventLabel(t, eventType);
  return {
    title: t('xp.toast.title', { count }),
    subtitle: label,
    message: t('xp.toast.message', { count, label }),
  };
}

/** What an award was for, as far as its metadata tells. */
export function localizedResolveXpEventMediaLabel(t: Translate, event: EventMedia): string | null {
  const metadata = event.metadata ?? {};
  const title = trimmedTextOrNull(metadata.title);
  if (title && (event.event_type ?? event.eventType) === 'comment_created') {
    return t('xp.activity.commentedOn', { title });
  }
  const name = NAME_FIELDS.map((field) => trimmedTextOrNull(metadata[field])).find(Boolean);
  if (name) return name;
  const { season_number: season, episode_number: episode } = metadata;
  if (season == null || episode == null) return null;
  return t('xp.activity.seasonEpisode', { season: String(season), episode: String(episode) });
}

export function localizedFormatXpEventTime(
  _t: Translate,
  time: string | null | undefined,
  language?: string,
): string {
  const date = new Date(time ?? NaN);
  if (Number.isNaN(date.getTime())) return '';
  return dateText(
    date,
    { month: 'short', day: 'numeric', hour: '2-digit', minute: '2-digit' },
    localeOf(language),
  );
}

// The same in English, whatever the app's language. No screen calls these.

/** @public */
export const formatXpEventLabel = (type: EventType) =>
  localizedXpEventLabel(translateToEnglish, type);
/** @public */
export const buildXpToastMessage = (award: Award) =>
  localizedBuildXpToastMessage(translateToEnglish, award);
/** @public */
export const resolveXpEventMediaLabel = (event: EventMedia) =>
  localizedResolveXpEventMediaLabel(translateToEnglish, event);
/** @public */
export const formatXpEventTime = (time: string | null | undefined) =>
  localizedFormatXpEventTime(translateToEnglish, time);
