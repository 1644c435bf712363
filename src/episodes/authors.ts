import { queryInChunks } from '@/core/backend/bulkReads';
import type { ProfileRow } from '@/core/backend/database';
import { supabase } from '@/core/backend/supabase';

/** What is shown of the author of a comment or review. */
export type AuthorProfile = Pick<ProfileRow, 'id' | 'username' | 'avatar_url'>;

export type Authors = Record<string, AuthorProfile>;

/** The profiles of these users by id. Throws. */
export async function fetchAuthors(ids: string[]): Promise<Authors> {
  const profiles = await queryInChunks(ids, (part) =>
    supabase.from('profiles').select('id, username, avatar_url').in('id', part),
  );
  return Object.fromEntries(profiles.map((profile) => [profile.id, profile]));
}
