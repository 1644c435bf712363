/*
 * Defines the discover sections and turns section ids, actions and raw figures into text. One
 * table of sections yields both the list of ids that the loader walks and the type to which the
 * guard narrows. The localized formatters take the translate function as a parameter, so the app's
 * language and the fixed English variants share the same handling of numbers and blank titles.
 */
import { numberOf } from '@/core/values/jsonValues';
import { translateToEnglish } from '@/i18n/i18n';
import type { Translate } from '@/i18n/textKeys';
import type { IconName } from '@/ui/iconName';

type DiscoverSectionMeta = { id: string; title: string; subtitle: string; icon: IconName };

/** In the order in which the people view shows them. The texts are English. */
const DISCOVER_SECTIONS = [
  {
    id: 'similar_taste',
    title: 'Similar Taste',
    subtitle: 'People with the most similar taste to you.',
    icon: 'locate-outline',
  },
  {
    id: 'watching_overlap',
    title: 'Watching What You Watch',
    subtitle: 'They have shows in your watchlist.',
    icon: 'eye-outline',
  },
  {
    id: 'both_loved',
    title: 'You Both Loved',
    subtitle: 'You have movies & shows in common.',
    icon: 'heart-outline',
  },
  {
    id: 'active',
    title: 'Active on Vondrel',
    subtitle: 'People who are active right now.',
    icon: 'flash-outline',
  },
  {
    id: 'top_users',
    title: 'Top Vondrel Users',
    subtitle: 'Highly active members of the Vondrel community.',
    icon: 'trophy-outline',
  },
  {
    id: 'new_users',
    title: 'New on Vondrel',
    subtitle: 'People who recently joined.',
    icon: 'person-add-outline',
  },
] as const satisfies DiscoverSectionMeta[];

/**
 * The `as const` above keeps each id a literal, so the element type here is the union of the ids,
 * not `string`. A new table entry thus joins the list, the type and the guard at once.
 */
export const DISCOVER_SECTION_IDS = DISCOVER_SECTIONS.map((section) => section.id);

export type DiscoverSectionId = (typeof DISCOVER_SECTION_IDS)[number];

export function isDiscoverSectionId(id: unknown): id is DiscoverSectionId {
  // `some` with `===` takes an unknown value; `includes` on this typed array would not compile
  // with one.
  return DISCOVER_SECTION_IDS.some((known) => known === id);
}

/** Another name for the same. No screen uses it. @public */
export const isValidDiscoverSection = isDiscoverSectionId;

/** No screen calls this. @public */
export function getDiscoverSectionMeta(id: unknown): DiscoverSectionMeta | undefined {
  return DISCOVER_SECTIONS.find((section) => section.id === id);
}

/**
 * The keys are built from the id, so a new section also needs a `title` and a `subtitle` among the
 * translations. The English texts of the table are not read here.
 */
export function localizedDiscoverSection(t: Translate, id: DiscoverSectionId) {
  return {
    title: t(`discover.sections.${id}.title`),
    subtitle: t(`discover.sections.${id}.subtitle`),
  };
}

export function localizedDiscoverActionLabel(t: Translate, action: string | null): string {
  if (!action) return t('discover.actions.updated');
  // An action without a translation falls back to its own words: `joined_a_group` gives "joined a
  // group".
  return t(`discover.actions.${action}`, { defaultValue: action.replaceAll('_', ' ') });
}

/**
 * Rounds down, then lifts to `least`: 7.9 gives 7, and a level of 0 with a least of 1 gives 1.
 */
const whole = (value: unknown, least: number) => Math.max(least, Math.floor(numberOf(value)));
/**
 * For 1200, `count` stays a number and `total` is the grouped text, "1,200" in an English locale.
 */
const counted = (value: unknown) => {
  const count = whole(value, 0);
  return { count, total: count.toLocaleString() };
};

export function localizedLevelLine(t: Translate, level: unknown, title: string | null): string {
  // A blank title trims to an empty string, which `||` replaces: level 0 with the title " " gives
  // "Level 1 · Newcomer" in English.
  return t('discover.levelLine', {
    level: whole(level, 1),
    title: title?.trim() || t('discover.newcomer'),
  });
}

export function localizedMovieShowCounts(t: Translate, movies: unknown, shows: unknown): string {
  return t('discover.counts', {
    movies: t('discover.movies', counted(movies)),
    shows: t('discover.shows', counted(shows)),
  });
}

// The same in English, whatever the app's language. No screen calls these.

/** @public */
export const discoverActionLabel = (action: string | null) =>
  localizedDiscoverActionLabel(translateToEnglish, action);
/** @public */
export const formatLevelLine = (level: unknown, title: string | null) =>
  localizedLevelLine(translateToEnglish, level, title);
/** @public */
export const formatMovieShowCounts = (movies: unknown, shows: unknown) =>
  localizedMovieShowCounts(translateToEnglish, movies, shows);
