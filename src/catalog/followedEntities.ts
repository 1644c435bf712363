import { getCurrentUserId, guardAccount } from '@/core/account/currentUser';
import { readAllPages } from '@/core/backend/bulkReads';
import type { Row } from '@/core/backend/database';
import { toResult } from '@/core/backend/result';
import { supabase } from '@/core/backend/supabase';
import { writeOrConfirm } from '@/core/writing/writeOrConfirm';

export const ENTITY_TYPE = { PERSON: 'person', STUDIO: 'studio', NETWORK: 'network' } as const;

export type EntityType = (typeof ENTITY_TYPE)[keyof typeof ENTITY_TYPE];
export type PersonRole = 'actor' | 'director';
export type FollowState = { isFollowing: boolean; isFavorite: boolean };
export type FollowedEntity = Omit<
  Row<'followed_entities'>,
  'user_id' | 'is_following' | 'favorited_at'
>;

type EntityKey = { entityType: EntityType | null | undefined; tmdbId: number | null | undefined };

type FollowChange = EntityKey &
  FollowState & {
    name?: string | null;
    imagePath?: string | null;
    role?: PersonRole | null;
    /** The state shown before the change: only a flag that turns on gets a new time stamp. */
    prev?: FollowState;
  };

export const EMPTY_FOLLOW_STATE: FollowState = { isFollowing: false, isFavorite: false };

const CATALOG_KINDS: Partial<Record<string, string[]>> = {
  [ENTITY_TYPE.STUDIO]: ['studio'],
  [ENTITY_TYPE.NETWORK]: ['network', 'streaming'],
};

export function entityTypeForCatalogKind(kind: string | null | undefined): EntityType | null {
  if (kind === 'studio') return ENTITY_TYPE.STUDIO;
  return kind === 'network' || kind === 'streaming' ? ENTITY_TYPE.NETWORK : null;
}

/** The role for a person's known-for department on TMDB. */
export function personRoleFor(department: string | null | undefined): PersonRole | null {
  if (department === 'Acting') return 'actor';
  return department === 'Directing' ? 'director' : null;
}

const userIdOrNull = () => getCurrentUserId().catch(() => null);

/** Both flags are off without a row and without a user. Throws. */
export async function getFollowState({ entityType, tmdbId }: EntityKey): Promise<FollowState> {
  const userId = await getCurrentUserId();
  if (!entityType || !tmdbId || !userId) return EMPTY_FOLLOW_STATE;
  const { data } = await supabase
    .from('followed_entities')
    .select('is_following, is_favorite')
    .match({ user_id: userId, entity_type: entityType, tmdb_id: tmdbId })
    .maybeSingle()
    .throwOnError();
  return { isFollowing: !!data?.is_following, isFavorite: !!data?.is_favorite };
}

/** Saves both flags; with both off the row is deleted. Never rejects. */
export async function setFollowState(
  change: FollowChange,
): Promise<{ ok: true } | { ok: false; error: string }> {
  const { entityType, tmdbId, isFollowing, isFavorite, prev = EMPTY_FOLLOW_STATE } = change;
  if (!entityType || !tmdbId) return { ok: false, error: 'Missing entity.' };
  const userId = await userIdOrNull();
  if (!userId) return { ok: false, error: 'You need to be signed in.' };

  const key = { user_id: userId, entity_type: entityType, tmdb_id: tmdbId };
  const now = new Date().toISOString();
  const row = {
    ...key,
    name: change.name ?? '',
    image_path: change.imagePath ?? null,
    // The taste wizard may have stored another role than the one for which the person is known.
    ...(!prev.isFollowing && !prev.isFavorite && { role: change.role ?? null }),
    is_following: isFollowing,
    is_favorite: isFavorite,
    ...(isFollowing && !prev.isFollowing && { followed_at: now }),
    ...(isFavorite && !prev.isFavorite && { favorited_at: now }),
  };
  const table = supabase.from('followed_entities');
  const result =
    isFollowing || isFavorite
      ? await toResult('[followedEntities] upsert failed:', () =>
          table.upsert(row, { onConflict: 'user_id,entity_type,tmdb_id' }).throwOnError(),
        )
      : await toResult('[followedEntities] delete failed:', () =>
          table.delete().match(key).throwOnError(),
        );
  if (!result.success) return { ok: false, error: result.error };
  return { ok: true };
}

/**
 * Changes one flag and keeps the other as it is stored, which a screen whose read failed does not
 * know. Returns the new state; throws when it cannot be read or saved.
 */
export async function changeFollowState(
  entity: Omit<FollowChange, keyof FollowState | 'prev'>,
  change: Partial<FollowState>,
): Promise<FollowState> {
  const checkAccount = guardAccount();
  const prev = await getFollowState(entity);
  checkAccount();
  const next = { ...prev, ...change };
  await writeOrConfirm(
    async () => {
      const result = await setFollowState({ ...entity, ...next, prev });
      if (!result.ok) throw new Error(result.error);
    },
    async () => {
      const { isFollowing, isFavorite } = await getFollowState(entity);
      return isFollowing === next.isFollowing && isFavorite === next.isFavorite;
    },
  );
  return next;
}

/** What the user follows of one type, newest first. */
export async function listFollowedEntities({
  entityType,
  role = null,
}: Pick<EntityKey, 'entityType'> & { role?: PersonRole | null }): Promise<FollowedEntity[]> {
  const userId = await getCurrentUserId();
  if (!entityType || !userId) return [];
  return readAllPages((from, to) =>
    supabase
      .from('followed_entities')
      .select('id, tmdb_id, name, image_path, role, entity_type, followed_at, is_favorite')
      .match({ user_id: userId, entity_type: entityType, is_following: true })
      .match(role ? { role } : {})
      .order('followed_at', { ascending: false, nullsFirst: false })
      .order('id')
      .range(from, to),
  );
}

/** The id of a studio's or network's catalogue page; null if it has none. Throws. */
export async function findCatalogEntityId({
  entityType,
  tmdbId,
}: EntityKey): Promise<string | null> {
  const kinds = entityType && CATALOG_KINDS[entityType];
  if (!kinds || !tmdbId) return null;
  const { data } = await supabase
    .from('entities')
    .select('id')
    .match({ tmdb_id: tmdbId, is_enabled: true })
    .in('kind', kinds)
    .limit(1)
    .maybeSingle()
    .throwOnError();
  return data?.id ?? null;
}
