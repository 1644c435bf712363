import type { NewRow, Row } from '@/core/backend/database';
import { supabase } from '@/core/backend/supabase';

import { newMember } from './client';

/** Signs a new member in on the app's own client and returns the id. */
export async function signInApp(): Promise<string> {
  return (await newMember(supabase)).id;
}

let titles = 0;

/** Adds a new title to the signed-in member's library, by default a series. */
export async function addToLibrary(
  userId: string,
  columns: Partial<NewRow<'watchlist'>> = {},
): Promise<Row<'watchlist'>> {
  const entry = {
    user_id: userId,
    tmdb_id: ++titles,
    media_type: 'tv',
    status: 'watching',
  } as const;
  const request = supabase.from('watchlist').insert({ ...entry, ...columns });
  return (await request.select().single().throwOnError()).data;
}

/** A library row as it is stored now. */
export async function libraryRow(id: string): Promise<Row<'watchlist'>> {
  return (await supabase.from('watchlist').select().eq('id', id).single().throwOnError()).data;
}
