import type { ProfileRow } from '@/core/database';
import { type LogTag, logWarning } from '@/core/log';
import { supabase } from '@/core/supabase';

/** Who wrote something, as far as it shows beside it. */
export type AuthorProfile = Pick<ProfileRow, 'id' | 'username' | 'avatar_url'>;

export type Authors = Record<string, AuthorProfile>;

/** The writers by id, with those that are not known yet; a failed look-up leaves them out. */
export async function addAuthors(known: Authors, ids: string[], tag: LogTag): Promise<Authors> {
  const missing = [...new Set(ids)].filter((id) => !known[id]);
  if (!missing.length) return known;
  const { data, error } = await supabase
    .from('profiles')
    .select('id, username, avatar_url')
    .in('id', missing);
  if (error) logWarning(`${tag} profiles fetch failed:`, error);
  return { ...known, ...Object.fromEntries((data ?? []).map((author) => [author.id, author])) };
}
