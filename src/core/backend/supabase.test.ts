import AsyncStorage from '@react-native-async-storage/async-storage';

import { getCurrentUserId, getLocalUserId } from '@/core/account/currentUser';
import { onUserChange, reportSessionUser } from '@/core/account/userChange';
import { onEpochBump } from '@/core/loading/epochs';
import { settings } from '@/core/settings';
import * as connectivity from '@/platform/connectivity';
import { expectWarning } from '@backend/testing/warnings';

import { authStorage, SESSION_STORAGE_KEY } from './storedSession';
import { supabase } from './supabase';

const never = () => new Promise<Response>(() => {});
const json = (body: BodyInit) =>
  new Response(body, { headers: { 'content-type': 'application/json' } });
const session = (id: string, expiresIn = 3600) => ({
  access_token: `token-${id}`,
  refresh_token: 'refresh',
  expires_in: expiresIn,
  expires_at: Math.floor(Date.now() / 1000) + expiresIn,
  user: { id },
});
const storeSession = (id: string, expiresIn?: number) =>
  authStorage.setItem(SESSION_STORAGE_KEY, JSON.stringify(session(id, expiresIn)));

const network = jest.spyOn(globalThis, 'fetch');
beforeEach(async () => {
  await storeSession('ann');
  await supabase.auth.getSession();
  await supabase.auth.stopAutoRefresh();
  jest.useFakeTimers();
  network.mockReset();
});
afterEach(() => jest.useRealTimers());

/** The second in which the request fails. */
async function secondsToFail(request: PromiseLike<{ error: unknown }>) {
  let failed = false;
  void request.then(({ error }) => (failed = Boolean(error)));
  let seconds = 0;
  for (; !failed && seconds < 100; seconds += 1) await jest.advanceTimersByTimeAsync(1000);
  return seconds;
}

const read = () => supabase.from('watchlist').select('id');
const comment = { user_id: 'ann', tmdb_id: 1, media_type: 'tv', body: 'x' } as const;
const failSlowly = () =>
  new Promise<Response>((_, reject) => setTimeout(() => reject(new TypeError('offline')), 5000));

test.each([
  ['a read', 15, read, never],
  ['a read with its retries', 15, read, failSlowly],
  ['a body that stalls', 15, read, async () => Object.assign(json(''), { text: never })],
  ['a write', 15, () => supabase.from('comments').insert(comment), never],
  ['a bulk write', 60, () => supabase.from('comments').insert([comment, comment]), never],
  ['an upload', 60, () => supabase.storage.from('avatars').upload('a', new ArrayBuffer(1)), never],
  ['an edge function', 60, () => supabase.functions.invoke('get-ratings'), never],
])('%s times out after %d seconds', async (_, seconds, request, respond) => {
  network.mockImplementation(respond);
  expect(await secondsToFail(request())).toBe(seconds);
});

test('a failed read is retried unless the device is known to be offline', async () => {
  network.mockRejectedValue(new TypeError('Failed to fetch'));
  expect(await secondsToFail(read())).toBe(7);
  jest.spyOn(connectivity, 'isKnownOffline').mockReturnValueOnce(true);
  expect(await secondsToFail(read())).toBe(1);
});

test('a write that a deadlock has undone is sent again', async () => {
  const deadlock = { code: '40P01', details: null, hint: null, message: 'deadlock detected' };
  network.mockResolvedValueOnce(Response.json(deadlock, { status: 500 }));
  network.mockResolvedValueOnce(new Response(null, { status: 201 }));
  expect(await supabase.from('comments').insert(comment)).toMatchObject({ error: null });
});

test.each([
  ['arrives', () => new Response(null, { status: 201 }), true],
  ['loses its response', () => Promise.reject(new TypeError('offline')), true],
  ['ends at a gateway', () => new Response('Gateway Timeout', { status: 504 }), true],
  ['is refused', () => Response.json({ code: '42501' }, { status: 403 }), false],
])('a write that %s: marks what it changes is %p', async (_, respond, isMarked) => {
  network.mockImplementation(async () => respond());
  const marked: string[] = [];
  const unsubscribe = onEpochBump((domain) => marked.push(domain));
  await supabase.from('comments').insert(comment);
  await supabase.from('list_items').delete().eq('id', '1');
  await supabase.rpc('together_leave_group', { p_group_id: '1' });
  await supabase.rpc('clear_library');
  // Reads, and what screens load with although it may write.
  await supabase.rpc('together_expire_poll_if_needed', { p_poll_id: '1' });
  await supabase.rpc('together_preview_invite', { p_code: '1' });
  await supabase.from('watchlist').update({ status: 'planned' }).eq('id', '1');
  unsubscribe();
  const domains = ['comments', 'lists', 'groups', 'ratings', 'comments', 'lists'];
  expect(marked).toEqual(isMarked ? domains : []);
});

test('requests stop waiting for a slow token refresh, which still completes', async () => {
  await storeSession('ann', -10);
  let respond = (_: Response) => {};
  network.mockImplementation(() => new Promise((resolve) => (respond = resolve)));
  expect(await secondsToFail(read())).toBe(15);
  expect(await getLocalUserId()).toBe('ann');
  await jest.advanceTimersByTimeAsync(60_000);
  respond(json(JSON.stringify({ ...session('ann'), access_token: 'renewed' })));
  await jest.advanceTimersByTimeAsync(0);
  expect((await supabase.auth.getSession()).data.session?.access_token).toBe('renewed');
});

test('a start without a connection delays no request once there is one', async () => {
  const renewed = { ...session('ann'), access_token: 'renewed' };
  const connect = () =>
    network.mockImplementation(async (url) =>
      Response.json(String(url).includes('/token') ? renewed : []),
    );
  async function startOffline(seconds: number) {
    await storeSession('ann', -10);
    network.mockRejectedValue(new TypeError('offline'));
    void supabase.auth.getSession().catch(() => {});
    await jest.advanceTimersByTimeAsync(seconds * 1000);
  }
  // While the client still tries to refresh the session.
  await startOffline(14);
  connect();
  const request = read().then();
  await jest.advanceTimersByTimeAsync(1000);
  expect(await request).toMatchObject({ data: [] });

  // After it has given up.
  expectWarning('offline');
  await startOffline(31);
  expect(await secondsToFail(read())).toBe(5);
  await jest.advanceTimersByTimeAsync(30_000);
  connect();
  expect(await read()).toMatchObject({ data: [] });
  const { headers } = network.mock.lastCall![1]!;
  expect(new Headers(headers).get('authorization')).toBe('Bearer renewed');
});

test.each([
  ['signed in', 'renews the session', 'ann', 'Bearer other-tab'],
  ['without a member', 'signs another one in', 'bob', `Bearer ${settings.backendKey}`],
])('a request goes out %s when another tab %s meanwhile', async (_, __, id, authorization) => {
  await storeSession('ann', -10);
  const stored = { ...session(id), access_token: 'other-tab', refresh_token: 'next' };
  network.mockImplementation(async (url) => {
    if (!String(url).includes('/token')) return Response.json([]);
    await authStorage.setItem(SESSION_STORAGE_KEY, JSON.stringify(stored));
    reportSessionUser(id);
    return Response.json(session('ann'));
  });
  await read();
  const { headers } = network.mock.lastCall![1]!;
  expect(new Headers(headers).get('authorization')).toBe(authorization);
});

const signIn = () =>
  supabase.auth.signInWithPassword({ email: 'ann@vondrel.test', password: 'vondrel' });

test.each([-2, 2])('a session lasts on a device whose clock is %d hours off', async (hours) => {
  const issued = session('ann');
  const expires_at = issued.expires_at - hours * 3600;
  network.mockImplementation(async () => Response.json({ ...issued, expires_at }));
  await signIn();
  await jest.advanceTimersByTimeAsync(50 * 60_000);
  await supabase.auth.getSession();
  expect(network).toHaveBeenCalledTimes(1);
  await jest.advanceTimersByTimeAsync(9 * 60_000);
  await supabase.auth.getSession();
  expect(network).toHaveBeenCalledTimes(2);
});

test('a session is renewed once after the clock of the device was set back', async () => {
  network.mockImplementation(async () => Response.json(session('ann')));
  await signIn();
  jest.setSystemTime(Date.now() - 3_600_000);
  await supabase.auth.getSession();
  await supabase.auth.getSession();
  expect(network).toHaveBeenCalledTimes(2);
});

test("the server's confirmation lasts a minute, for one token", async () => {
  network.mockImplementation(async () => json(JSON.stringify({ id: await getLocalUserId() })));
  await Promise.all([getCurrentUserId(), getCurrentUserId()]);
  await getCurrentUserId();
  expect(network).toHaveBeenCalledTimes(1);
  await getCurrentUserId({ fresh: true });
  jest.advanceTimersByTime(60_000);
  await getCurrentUserId();
  expect(network).toHaveBeenCalledTimes(3);
  await storeSession('bob');
  expect(await getCurrentUserId()).toBe('bob');
});

test('caches are cleared for another user and at sign-out, not for the same user again', async () => {
  async function signIn(id: string) {
    network.mockImplementation(async () => json(JSON.stringify(session(id))));
    await supabase.auth.signInWithPassword({ email: `${id}@example.com`, password: 'x' });
  }
  await signIn('ann');
  const clear = jest.fn();
  onUserChange(clear);
  await signIn('ann');
  expect(clear).not.toHaveBeenCalled();
  await signIn('bob');
  await supabase.auth.signOut();
  expect(clear).toHaveBeenCalledTimes(2);
});

test('a session that a full device refuses to store lasts until the app closes or the member leaves', async () => {
  const renewed = { ...session('ann'), access_token: 'renewed' };
  network.mockImplementation(async (url) =>
    Response.json(String(url).includes('/token') ? renewed : []),
  );
  await storeSession('ann', -10);
  const disk = jest.spyOn(AsyncStorage, 'setItem').mockRejectedValue(new Error('disk is full'));
  expect(await read()).toMatchObject({ data: [] });
  expect((await supabase.auth.getSession()).data.session?.access_token).toBe('renewed');

  await supabase.auth.signOut({ scope: 'local' });
  expect(await getLocalUserId()).toBeNull();
  const credentials = { email: 'bob@vondrel.test', password: 'a-good-password' };
  network.mockImplementation(async () => Response.json(session('bob')));
  expect(await supabase.auth.signInWithPassword(credentials)).toMatchObject({ error: null });
  expect(await getLocalUserId()).toBe('bob');
  disk.mockRestore();
  await supabase.auth.signOut({ scope: 'local' });
  expect(await getLocalUserId()).toBeNull();
});
