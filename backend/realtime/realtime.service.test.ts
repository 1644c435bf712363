import { WebSocket } from 'ws';

import { type Member, newClient, newMember, serviceClient } from '../testing/client';
import { eventually } from '../testing/eventually';

/** Subscribes as the app does; returns the list that collects the awards' reference ids. */
async function listen(client: Member['client'], userId: string): Promise<string[]> {
  const arrived: string[] = [];
  await new Promise<void>((resolve, reject) =>
    client
      .channel(`xp_events_feedback_${userId}`)
      .on<{ reference_id: string }>(
        'postgres_changes',
        { event: 'INSERT', schema: 'public', table: 'xp_events', filter: `user_id=eq.${userId}` },
        ({ new: row }) => arrived.push(row.reference_id),
      )
      .subscribe((status, error) => (status === 'SUBSCRIBED' ? resolve() : reject(error))),
  );
  return arrived;
}

test('a member receives own new awards, in order, and nobody else’s', async () => {
  const [mine, other] = [await newMember(), await newMember()];
  // A listener without a session connects first, and must not keep events from later ones.
  const visitor = newClient();
  const leaked = await listen(visitor, mine.id);
  const heard = await listen(mine.client, mine.id);
  const overheard = await listen(other.client, mine.id);

  const award = { event_type: 'movie_watched', xp: 15, reference_type: 'movie' };
  const insert = (user_id: string, reference_id: string) =>
    serviceClient()
      .from('xp_events')
      .insert({ ...award, user_id, reference_id })
      .throwOnError();
  await insert(other.id, 'theirs');
  await insert(mine.id, 'first');
  await insert(mine.id, 'second');

  await eventually(async () => expect(heard).toEqual(['first', 'second']));
  expect([...overheard, ...leaked]).toEqual([]);
  for (const client of [mine.client, other.client, visitor]) void client.realtime.disconnect();
});

const SOCKET = '/realtime/v1/websocket?apikey=vondrel-local-publishable-key';

test.each([
  ['an invalid path', '//', undefined],
  ['a number', SOCKET, '5'],
  ['20,000 nested arrays', SOCKET, '['.repeat(20_000) + ']'.repeat(20_000)],
])('the server survives a client that sends %s', async (_case, path, message) => {
  const server = process.env.BACKEND_URL!;
  const socket = new WebSocket(server.replace('http', 'ws') + path);
  socket.on('error', () => {});
  if (message) socket.on('open', () => socket.send(message));
  await new Promise((resolve) => socket.on('close', resolve));
  expect((await fetch(`${server}/privacy`)).status).toBe(200);
});

test('a connection holds only a few subscriptions', async () => {
  const socket = new WebSocket(process.env.BACKEND_URL!.replace('http', 'ws') + SOCKET);
  await new Promise((resolve) => socket.on('open', resolve));
  const join = (topic: string, count: number) => {
    const change = { event: 'INSERT', schema: 'public', table: 'xp_events' };
    const config = { postgres_changes: Array(count).fill(change) };
    socket.send(JSON.stringify(['1', '1', topic, 'phx_join', { config }]));
    return new Promise<string>((resolve) =>
      socket.once('message', (data) => resolve(JSON.parse(String(data))[4].status)),
    );
  };
  expect(await join('realtime:many', 300)).toBe('error');
  const joined = [];
  for (let index = 0; index < 200; index += 1) joined.push(await join(`realtime:${index}`, 1));
  expect(joined).toContain('error');
  // A channel that joins again replaces itself.
  expect(await join('realtime:0', 1)).toBe('ok');
  socket.close();
});
