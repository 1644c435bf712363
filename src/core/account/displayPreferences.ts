import { requireUserId } from './currentUser';
import { readProfileSwitches, writeProfileSwitches } from './profileSwitches';
import { setShowTogetherTabCache } from './showTogetherTab';
import { captureUser } from './userChange';

/** The display switches and their defaults. */
export const DEFAULT_CATEGORY_PREFERENCES = {
  show_anime_category: true,
  show_kdrama_category: true,
  show_together_tab: true,
  /** Lets episodes be ticked before they air. */
  unlock_all_episodes: false,
  show_mood_card: true,
  discoverable: true,
  share_watching_now: true,
};

export type CategoryPreferences = typeof DEFAULT_CATEGORY_PREFERENCES;
type Column = keyof CategoryPreferences;
export type StoredPreferences = { [Name in Column]?: boolean | null } | null | undefined;

type Writable = Exclude<Column, 'discoverable'>;

/** The switches written here; "discoverable" belongs to the profile editor. */
const WRITABLE = (Object.keys(DEFAULT_CATEGORY_PREFERENCES) as Column[]).filter(
  (column): column is Writable => column !== 'discoverable',
);

type CategoryPreferencesPatch = Partial<Pick<CategoryPreferences, Writable>>;

/** Fills in the defaults. */
export function normalizePreferences(stored: StoredPreferences): CategoryPreferences {
  const preferences = { ...DEFAULT_CATEGORY_PREFERENCES };
  for (const column of Object.keys(preferences) as Column[]) {
    preferences[column] = stored?.[column] ?? preferences[column];
  }
  return preferences;
}

/**
 * Normalises a response and updates the tab bar, unless another user has signed in meanwhile. By its type the
 * response has every column, so the compiler finds a preference that is never read.
 */
async function apply(
  request: Promise<Record<Column, boolean | null> | null>,
): Promise<CategoryPreferences> {
  const isSameUser = captureUser();
  const preferences = normalizePreferences(await request);
  if (isSameUser()) setShowTogetherTabCache(preferences.show_together_tab);
  return preferences;
}

/** Throws when nobody is signed in or the request fails. */
export async function getCategoryPreferences(): Promise<CategoryPreferences> {
  return apply(readProfileSwitches(await requireUserId()));
}

/** Saves some switches and returns all of them as stored; throws like the read. */
export async function updateCategoryPreferences(
  patch: CategoryPreferencesPatch,
): Promise<CategoryPreferences> {
  const userId = await requireUserId();
  const change: CategoryPreferencesPatch = {};
  for (const column of WRITABLE) {
    if (typeof patch[column] === 'boolean') change[column] = patch[column];
  }
  if (!Object.keys(change).length) return getCategoryPreferences();
  // The tab bar follows the switch at once.
  if (change.show_together_tab !== undefined) setShowTogetherTabCache(change.show_together_tab);
  return apply(writeProfileSwitches(userId, change));
}
