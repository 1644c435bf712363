/*
 * Reads discover sections, the home set of them and people searches through database functions,
 * and keeps the home set in a module-level cache. Section and search reads first check for a local
 * user, then turn a failed call into an error with a message for display. The home read runs the
 * section read once per id and tolerates partial failure. A change of user empties the cache, and
 * a load begun under the former user does not fill it again.
 */
import { getLocalUserId } from '@/core/account/currentUser';
import { captureUser, onUserChange } from '@/core/account/userChange';
import type { MediaType } from '@/core/backend/database';
import { supabase } from '@/core/backend/supabase';
import { logWarning } from '@/core/log';
import { isExpired, MINUTE_MS } from '@/core/values/calendarDay';
import type { FeedUser } from '@/social/feed/posts';

import { DISCOVER_SECTION_IDS, type DiscoverSectionId, isDiscoverSectionId } from './sections';

// Everything here throws errors whose messages the screens show.

export type DiscoverUser = FeedUser & {
  id: string;
  level: number;
  level_title: string;
  movie_count: number;
  show_count: number;
  /** Why this member is listed. */
  signal: { label: string } | null;
  posters?: { id: number; media_type: MediaType; poster_path: string }[];
};

export type DiscoverActiveItem = {
  id: string;
  user: FeedUser;
  /**
   * `isActiveItem` tests for the presence of this key, so `DiscoverUser` must not gain one of the
   * same name.
   */
  action: string;
  title: string;
  subtitle: string | null;
  poster_path: string | null;
  tmdb_id: number | null;
  media_type: MediaType;
  created_at: string;
};

export type DiscoverRow = DiscoverUser | DiscoverActiveItem;

export type DiscoverSectionPage = {
  section: DiscoverSectionId;
  /** Actions in the section "active", members in the others. */
  items: DiscoverRow[];
  has_more: boolean;
  insufficient_data: boolean;
};

export type DiscoverSearchPage = { items: DiscoverUser[]; has_more: boolean };
/** Lacks a section that was never read. */
export type DiscoverHome = Partial<Record<DiscoverSectionId, DiscoverSectionPage>>;

const DISCOVER_HOME_TTL_MS = 5 * MINUTE_MS;
const SIGN_IN = 'Sign in to discover people';

/**
 * The `in` test also narrows the type for callers; a declared `boolean` return type would lose
 * that.
 */
export const isActiveItem = (row: DiscoverRow) => 'action' in row;

/** The member whom a row shows. */
export const memberIdOf = (row: DiscoverRow) => (isActiveItem(row) && row.user.id) || row.id;

let cache: { data: DiscoverHome; savedAt: number } | null = null;

/**
 * Returns the cache whatever its age, so `savedAt` may be long past, or 0 after a partial failure.
 */
export const getDiscoverHomeCache = () => cache;

onUserChange(() => {
  cache = null;
});

const isDiscoverHomeCacheFresh = (ttl = DISCOVER_HOME_TTL_MS) =>
  !!cache && !isExpired(cache.savedAt, ttl);

async function ensureAuthed(): Promise<void> {
  if (!(await getLocalUserId())) throw new Error(SIGN_IN);
}

/**
 * Both kinds of denial get the same text as a missing local user. `||` also replaces an empty
 * message.
 */
function rpcError({ message }: { message?: string }): Error {
  const isSignedOut = /Not authenticated|permission denied for function/.test(message ?? '');
  return new Error(isSignedOut ? SIGN_IN : message || 'Something went wrong');
}

function emptyPage(section: DiscoverSectionId): DiscoverSectionPage {
  return { section, items: [], has_more: false, insufficient_data: false };
}

export async function getDiscoverSection(
  section: string,
  { limit = 20, offset = 0, exclude = [] as string[] } = {},
): Promise<DiscoverSectionPage> {
  await ensureAuthed();
  if (!isDiscoverSectionId(section)) throw new Error(`Unknown discover section: ${section}`);
  const { data, error } = await supabase.rpc('get_discover_section', {
    p_section: section,
    p_limit: limit,
    p_offset: offset,
    p_exclude: exclude,
  });
  if (error) throw rpcError(error);
  // Null data becomes an empty last page, which the section screen shows as no people found, not
  // as insufficient data.
  return (data as DiscoverSectionPage | null) ?? emptyPage(section);
}

/** A section that fails keeps its last page, and the next call asks for it again. Throws when all fail. */
export async function getDiscoverHome({ force = false } = {}): Promise<DiscoverHome> {
  if (!force && cache && isDiscoverHomeCacheFresh()) return cache.data;
  const isSameUser = captureUser();
  // A copy, so pages that arrive one by one do not alter the cached object that earlier callers
  // received.
  const home: DiscoverHome = { ...cache?.data };
  const failures: unknown[] = [];
  // Each promise handles its own rejection, so `Promise.all` waits for all sections instead of
  // rejecting at the first failure.
  await Promise.all(
    DISCOVER_SECTION_IDS.map((id) =>
      getDiscoverSection(id, { limit: id === 'active' ? 12 : 8 }).then(
        (page) => void (home[id] = page),
        (error) => failures.push(error),
      ),
    ),
  );
  if (failures.length === DISCOVER_SECTION_IDS.length) throw failures[0];
  if (failures.length) logWarning('[discover] a section failed:', failures[0]);
  // A time of 0 counts as expired, so one failed section makes the next call load again, with
  // these pages as its base. `isSameUser` was captured before the requests and keeps their result
  // out of the cache if the user has changed since.
  if (isSameUser()) cache = { data: home, savedAt: failures.length ? 0 : Date.now() };
  return home;
}

export async function searchDiscoverPeople(
  query: string,
  { limit = 20, offset = 0 } = {},
): Promise<DiscoverSearchPage> {
  await ensureAuthed();
  const { data, error } = await supabase.rpc('search_discover_people', {
    p_query: query,
    p_limit: limit,
    p_offset: offset,
  });
  if (error) throw rpcError(error);
  return (data as DiscoverSearchPage | null) ?? { items: [], has_more: false };
}
