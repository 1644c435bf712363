/*
 * Holds the fixed choices of the taste feature (moods, dealbreakers, genres and streaming
 * providers) and turns their ids into texts. Moods and dealbreakers carry English texts from the
 * `taste` catalogue, and the `localized...` functions return copies in the current language.
 * Genres and providers have no text here; their labels are looked up by id. Ids that come from
 * outside may be unknown: lookups give null, lists drop them, and the label functions show the id
 * itself.
 */
import { listOf, textOf } from '@/core/values/jsonValues';
import { taste } from '@/i18n/en/taste';
import type { Translate } from '@/i18n/textKeys';
import type { IconName } from '@/ui/iconName';

export const MIN_GENRES = 3;
export const MIN_FAVORITES = 5;

/**
 * The ids are the keys of the English texts, so a new mood needs its texts there before it
 * compiles in `MOODS`.
 */
export type MoodId = keyof typeof taste.moods;
export type Mood = { id: MoodId; icon: IconName; label: string; detail: string };

export const MOODS: Mood[] = [
  { id: 'calm', icon: 'leaf-outline', ...taste.moods.calm },
  { id: 'funny', icon: 'happy-outline', ...taste.moods.funny },
  { id: 'gripping', icon: 'flame-outline', ...taste.moods.gripping },
  { id: 'thoughtful', icon: 'bulb-outline', ...taste.moods.thoughtful },
  { id: 'surprise', icon: 'dice-outline', ...taste.moods.surprise },
];

/** No screen calls this. @public */
export const MOOD_IDS = MOODS.map((mood) => mood.id);

/**
 * Takes any value, since the comparison is strict: whatever isn't one of the ids gives null.
 */
export function moodById(id: unknown): Mood | null {
  return MOODS.find((mood) => mood.id === id) ?? null;
}

export function isMoodId(value: unknown): value is MoodId {
  return moodById(value) !== null;
}

/**
 * The overloads let a caller with a certain mood get a `Mood` back without a null check. Only a
 * caller that may pass nothing has to handle null.
 */
export function localizedMood(t: Translate, mood: Mood): Mood;
export function localizedMood(t: Translate, mood?: Mood | null): Mood | null;
export function localizedMood(t: Translate, mood?: Mood | null): Mood | null {
  if (!mood) return null;
  // `as const` keeps the type of the key as the exact set of possible keys; without it the type
  // would be plain `string`.
  const key = `taste.moods.${mood.id}` as const;
  return { ...mood, label: t(`${key}.label`), detail: t(`${key}.detail`) };
}

/**
 * An unknown id gives null, passed on from `moodById`.
 */
export function localizedMoodById(t: Translate, id: unknown): Mood | null {
  return localizedMood(t, moodById(id));
}

export type Dealbreaker = {
  id: keyof typeof taste.dealbreakers;
  /** The recommender applies a filter itself; only the AI can judge a hint. */
  kind: 'filter' | 'hint';
  label: string;
  detail: string;
};

/**
 * Joins each id with its kind and its English label and detail. The id type makes sure that the
 * texts exist.
 */
function dealbreakersOf(kind: Dealbreaker['kind'], ids: Dealbreaker['id'][]): Dealbreaker[] {
  return ids.map((id) => ({ id, kind, ...taste.dealbreakers[id] }));
}

/**
 * The kind is set by the group an id stands in, so moving an id to the other group changes how
 * `splitDealbreakers` files it.
 */
export const DEALBREAKERS = [
  ...dealbreakersOf('filter', [
    'musicals',
    'animation',
    'reality',
    'documentary',
    'unfinished',
    'very_long',
    'subtitles',
    'adult_rated',
  ]),
  ...dealbreakersOf('hint', ['graphic_violence', 'bleak_endings', 'slow_burn', 'jump_scares']),
];

/**
 * Typed as `string[]` so that `includes` accepts any text, not just the known ids.
 */
const DEALBREAKER_IDS: string[] = DEALBREAKERS.map((dealbreaker) => dealbreaker.id);

function dealbreakerById(id: unknown): Dealbreaker | null {
  return DEALBREAKERS.find((dealbreaker) => dealbreaker.id === id) ?? null;
}

/** The known ids of a stored value, each once, in the order of first appearance. */
export function sanitizeDealbreakers(value: unknown): string[] {
  // Values become text before the Set compares them, and a Set keeps insertion order. For example,
  // 'musicals', 'x', 'musicals' gives just 'musicals'.
  return [...new Set(listOf(value).map(textOf))].filter((id) => DEALBREAKER_IDS.includes(id));
}

/**
 * Unknown ids vanish because `flatMap` flattens the empty array away. Both groups keep the order
 * of `ids`, and repeated ids stay repeated; `sanitizeDealbreakers` is what removes those.
 */
export function splitDealbreakers(ids?: string[] | null) {
  const known = (ids ?? []).flatMap((id) => dealbreakerById(id) ?? []);
  return {
    filters: known.filter(({ kind }) => kind === 'filter'),
    hints: known.filter(({ kind }) => kind === 'hint'),
  };
}

/**
 * Returns a copy, so the shared entry in `DEALBREAKERS` keeps its English texts.
 */
export function localizedDealbreaker(t: Translate, dealbreaker: Dealbreaker): Dealbreaker {
  const key = `taste.dealbreakers.${dealbreaker.id}` as const;
  return { ...dealbreaker, label: t(`${key}.label`), detail: t(`${key}.detail`) };
}

export type GenreOption = {
  /**
   * Also the last part of the translation key that `localizedGenreLabel` builds, so renaming an id
   * means renaming the key.
   */
  id: string;
  icon: IconName;
  /** TMDB's genre ids; some genres have none for series. */
  tmdb: { movie: number; tv: number | null };
};

/**
 * A series id doesn't lead back to one genre: action and adventure share 10759, scifi and fantasy
 * share 10765. Code that searches for series has to handle the null of thriller, horror, romance,
 * history and music.
 */
export const GENRES: GenreOption[] = [
  { id: 'action', icon: 'flash', tmdb: { movie: 28, tv: 10759 } },
  { id: 'adventure', icon: 'compass', tmdb: { movie: 12, tv: 10759 } },
  { id: 'scifi', icon: 'planet', tmdb: { movie: 878, tv: 10765 } },
  { id: 'fantasy', icon: 'color-wand', tmdb: { movie: 14, tv: 10765 } },
  { id: 'thriller', icon: 'eye', tmdb: { movie: 53, tv: null } },
  { id: 'drama', icon: 'videocam', tmdb: { movie: 18, tv: 18 } },
  { id: 'comedy', icon: 'happy', tmdb: { movie: 35, tv: 35 } },
  { id: 'horror', icon: 'skull', tmdb: { movie: 27, tv: null } },
  { id: 'crime', icon: 'finger-print', tmdb: { movie: 80, tv: 80 } },
  { id: 'mystery', icon: 'search', tmdb: { movie: 9648, tv: 9648 } },
  { id: 'romance', icon: 'heart', tmdb: { movie: 10749, tv: null } },
  { id: 'anime', icon: 'sparkles', tmdb: { movie: 16, tv: 16 } },
  { id: 'documentary', icon: 'camera', tmdb: { movie: 99, tv: 99 } },
  { id: 'history', icon: 'library', tmdb: { movie: 36, tv: null } },
  { id: 'music', icon: 'musical-notes', tmdb: { movie: 10402, tv: null } },
  { id: 'family', icon: 'people', tmdb: { movie: 10751, tv: 10751 } },
];

/**
 * An id without a translation is shown as it is, so an old or unknown genre still gets a label.
 */
export function localizedGenreLabel(t: Translate, id: string): string {
  return t(`onboarding.options.genres.${id}`, { defaultValue: id });
}

export type StreamingProviderOption = {
  id: string;
  /** Drawn in `color` where there is no logo. */
  mark: string;
  color: string;
  tmdbProviderId: number;
};

/**
 * The ids are the ones `localizedProviderLabel` looks up. A provider without a translation there
 * shows its bare id.
 */
export const STREAMING_PROVIDERS: StreamingProviderOption[] = [
  { id: 'netflix', mark: 'N', color: '#E50914', tmdbProviderId: 8 },
  { id: 'disney', mark: 'D+', color: '#113CCF', tmdbProviderId: 337 },
  { id: 'prime', mark: 'P', color: '#00A8E1', tmdbProviderId: 9 },
  { id: 'appletv', mark: 'tv+', color: '#FFFFFF', tmdbProviderId: 350 },
  { id: 'max', mark: 'HBO', color: '#3E5DF7', tmdbProviderId: 1899 },
  { id: 'hulu', mark: 'hulu', color: '#1CE783', tmdbProviderId: 15 },
  { id: 'paramount', mark: 'P+', color: '#0064FF', tmdbProviderId: 531 },
  { id: 'crunchyroll', mark: 'CR', color: '#F47521', tmdbProviderId: 283 },
  { id: 'mubi', mark: 'MUBI', color: '#FFFFFF', tmdbProviderId: 11 },
  { id: 'youtube', mark: 'YT', color: '#FF0000', tmdbProviderId: 192 },
];

export function localizedProviderLabel(t: Translate, id: string): string {
  return t(`onboarding.options.providers.${id}`, { defaultValue: id });
}
