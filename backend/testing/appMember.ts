import type { NewRow, Row } from '@/core/database';
import { supabase } from '@/core/supabase';

import { PASSWORD } from './client';

let count = 0;

/** Signs a new member in on the app's own client; answers the member's id. */
export async function signInApp(): Promise<string> {
  const email = `app-${process.pid}-${Date.now()}-${++count}@vondrel.test`;
  const { data, error } = await supabase.auth.signUp({ email, password: PASSWORD });
  if (error || !data.user) throw error ?? new Error('The sign-up answered no member.');
  return data.user.id;
}

/** Puts a title of its own into the signed-in member's library, a series unless said otherwise. */
export async function addToLibrary(
  userId: string,
  columns: Partial<NewRow<'watchlist'>> = {},
): Promise<Row<'watchlist'>> {
  const entry = { user_id: userId, tmdb_id: ++count, media_type: 'tv', status: 'watching' };
  const request = supabase.from('watchlist').insert({ ...entry, ...columns });
  return (await request.select().single().throwOnError()).data;
}

/** A library row as it is stored now. */
export async function libraryRow(id: string): Promise<Row<'watchlist'>> {
  return (await supabase.from('watchlist').select().eq('id', id).single().throwOnError()).data;
}

/** Waits for what a call left running. */
export async function eventually(check: () => Promise<void>): Promise<void> {
  const deadline = Date.now() + 10_000;
  for (;;) {
    try {
      return await check();
    } catch (error) {
      if (Date.now() > deadline) throw error;
      await new Promise((resolve) => setTimeout(resolve, 25));
    }
  }
}

/** Answers requests of one kind in the backend's place until the function returned is called. */
export function refuseRequests(method: string, path: string, answer: () => Promise<Response>) {
  const send = globalThis.fetch;
  const spy = jest
    .spyOn(globalThis, 'fetch')
    .mockImplementation((address, options) =>
      String(address).includes(path) && (options?.method ?? 'GET') === method
        ? answer()
        : send(address, options),
    );
  return () => spy.mockRestore();
}

export const refusal = async () =>
  new Response('{"message":"refused"}', {
    status: 400,
    headers: { 'content-type': 'application/json' },
  });

export const lostConnection = async () => {
  throw new TypeError('Network request failed');
};
