import { titleKey } from '@/catalog/titleKey';
import { getCurrentUserId, requireUserId } from '@/core/account/currentUser';
import { queryInChunks } from '@/core/backend/bulkReads';
import { toResult } from '@/core/backend/result';
import { supabase } from '@/core/backend/supabase';
import { withEditedEntries } from '@/core/values/editedFields';
import { listOf, recordOf, textOf } from '@/core/values/jsonValues';
import { repeatIfLost } from '@/core/writing/writeOrConfirm';
import { normalizeIdentity, type TasteIdentity } from '@/taste/identity';
import { sanitizeDealbreakers } from '@/taste/vocabulary';
import { isTracked, type NewLibraryRow } from '@/tracking/libraryRow';
import { addLibraryRows, updateLibraryRows } from '@/tracking/libraryWrites';

import {
  buildPreferencesPayload,
  canFinish,
  emptyTasteSelection,
  isTasteWizardComplete,
  partitionTitlePicks,
  personKey,
  type PersonPick,
  pickKey,
  type TasteSelection,
  type TitlePick,
} from './selection';

const TASTE_WIZARD_BADGE_ID = 'taste_architect';

const MAX_LOADED_PICKS = 60;

export type ExistingSelection = {
  selection: TasteSelection;
  completed: boolean;
  identity: TasteIdentity | null;
};

function neverAnswered(): ExistingSelection {
  return { selection: emptyTasteSelection(), completed: false, identity: null };
}

/**
 * The earlier answers, with the library's current favourites as titles. Throws: a wizard that started
 * without some of them would erase those.
 */
export async function loadExistingSelection(): Promise<ExistingSelection> {
  const userId = await getCurrentUserId();
  if (!userId) return neverAnswered();
  const [profile, favorites, people] = await Promise.all([
    supabase
      .from('profiles')
      .select('onboarding_preferences, taste_dealbreakers, taste_identity')
      .eq('id', userId)
      .maybeSingle()
      .throwOnError(),
    supabase
      .from('watchlist')
      .select('tmdb_id, media_type, title, poster_path')
      .match({ user_id: userId, is_favorite: true })
      .order('favorited_at', { ascending: false, nullsFirst: false })
      .limit(MAX_LOADED_PICKS)
      .throwOnError(),
    supabase
      .from('followed_entities')
      .select('tmdb_id, name, image_path, role')
      .match({ user_id: userId, entity_type: 'person', is_favorite: true })
      .limit(MAX_LOADED_PICKS)
      .throwOnError(),
  ]);
  const preferences = recordOf(profile.data?.onboarding_preferences);
  return {
    selection: {
      genres: listOf(preferences.genres).map(textOf),
      providers: listOf(preferences.providers).map(textOf),
      dealbreakers: sanitizeDealbreakers(profile.data?.taste_dealbreakers),
      titles: favorites.data.map((row) => ({
        tmdbId: row.tmdb_id,
        mediaType: row.media_type,
        title: row.title || 'Untitled',
        posterPath: row.poster_path,
        watched: true,
      })),
      people: people.data.map((row) => ({
        tmdbId: row.tmdb_id,
        name: row.name,
        profilePath: row.image_path,
        role: row.role === 'actor' || row.role === 'director' ? row.role : null,
      })),
    },
    completed: isTasteWizardComplete(preferences),
    identity: normalizeIdentity(profile.data?.taste_identity),
  };
}

/** Only adds: no favourite is unmarked and no status changed. */
async function saveTitles(userId: string, titles: TitlePick[], now: string): Promise<void> {
  const { favorites, planned } = partitionTitlePicks({ titles });
  const picks = [...favorites, ...planned];
  const rows = await queryInChunks(
    picks.map((pick) => pick.tmdbId),
    (ids) =>
      supabase
        .from('watchlist')
        .select('id, tmdb_id, media_type, status, is_favorite')
        .eq('user_id', userId)
        .in('tmdb_id', ids),
  );
  const stored = new Map(rows.map((row) => [titleKey(row.media_type, row.tmdb_id), row]));

  const toAdd: NewLibraryRow[] = [];
  const toFavorite: string[] = [];
  const toPlan: string[] = [];
  for (const pick of picks) {
    const row = stored.get(pickKey(pick));
    if (!row) {
      toAdd.push({
        user_id: userId,
        tmdb_id: pick.tmdbId,
        media_type: pick.mediaType,
        title: pick.title,
        poster_path: pick.posterPath,
        status: pick.watched ? null : 'planned',
        is_favorite: pick.watched,
        favorited_at: pick.watched ? now : null,
      });
    } else if (pick.watched && !row.is_favorite) toFavorite.push(row.id);
    else if (!pick.watched && !isTracked(row)) toPlan.push(row.id);
  }
  await addLibraryRows(toAdd);
  await updateLibraryRows(toFavorite, { is_favorite: true, favorited_at: now });
  await updateLibraryRows(toPlan, { status: 'planned' });
}

async function savePeople(userId: string, people: PersonPick[], now: string): Promise<void> {
  if (!people.length) return;
  const rows = people.map((person) => ({
    user_id: userId,
    entity_type: 'person',
    tmdb_id: person.tmdbId,
    name: person.name,
    image_path: person.profilePath,
    role: person.role,
    is_following: true,
    is_favorite: true,
    followed_at: now,
    favorited_at: now,
  }));
  await supabase
    .from('followed_entities')
    .upsert(rows, { onConflict: 'user_id,entity_type,tmdb_id' })
    .throwOnError();
}

/** Whether the badge is new. A failure counts as no: the answers are saved all the same. */
async function unlockBadge(userId: string): Promise<boolean> {
  const { data } = await supabase
    .from('user_badges')
    .upsert(
      { user_id: userId, badge_id: TASTE_WIZARD_BADGE_ID, source: 'organic' },
      { onConflict: 'user_id,badge_id', ignoreDuplicates: true },
    )
    .select('badge_id');
  return Boolean(data?.length);
}

/** What the selection of a wizard is compared with. */
type Baseline = {
  opened: TasteSelection;
  /** The last save, if it failed: some of it may be stored all the same. */
  failed?: TasteSelection | null;
};

/** The stored answers with what the wizard has changed since it was opened. */
function withEdits(stored: TasteSelection, selection: TasteSelection, baseline: Baseline) {
  const { opened, failed } = baseline;
  function editedIds(list: 'genres' | 'providers' | 'dealbreakers') {
    const takenBack = failed?.[list].filter((id) => !selection[list].includes(id)) ?? [];
    return withEditedEntries(stored[list], [...opened[list], ...takenBack], selection[list]);
  }
  return {
    genres: editedIds('genres'),
    providers: editedIds('providers'),
    dealbreakers: editedIds('dealbreakers'),
    titles: withEditedEntries(stored.titles, opened.titles, selection.titles, pickKey),
    people: withEditedEntries(stored.people, opened.people, selection.people, personKey),
  };
}

async function writeSelection(selection: TasteSelection, baseline: Baseline): Promise<boolean> {
  const userId = await requireUserId();
  if (!canFinish(selection)) throw new Error('Some steps are still incomplete.');
  const now = new Date().toISOString();
  const { selection: stored } = await loadExistingSelection();
  const preferences = buildPreferencesPayload(withEdits(stored, selection, baseline));
  await supabase
    .from('profiles')
    .update({
      onboarding_preferences: preferences,
      onboarding_completed_at: now,
      taste_dealbreakers: preferences.dealbreakers,
    })
    .eq('id', userId)
    .throwOnError();
  // A favourite that was unmarked since the wizard was opened stays unmarked.
  const titles = selection.titles.filter((pick) => !baseline.opened.titles.includes(pick));
  const people = selection.people.filter((pick) => !baseline.opened.people.includes(pick));
  await saveTitles(userId, titles, now);
  await savePeople(userId, people, now);
  return unlockBadge(userId);
}

/**
 * Saves what was changed since the wizard was opened. Never rejects. Writes before a failure stay, and
 * saving again completes the rest.
 */
export async function saveTasteWizard(
  selection: TasteSelection,
  baseline: Baseline = { opened: emptyTasteSelection() },
): Promise<{ ok: true; badgeUnlocked: boolean } | { error: string }> {
  const result = await toResult(
    null,
    () => repeatIfLost(() => writeSelection(selection, baseline)),
    'Could not save your taste profile.',
  );
  return result.success ? { ok: true, badgeUnlocked: result.data } : { error: result.error };
}
