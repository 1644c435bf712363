import { WebSocket } from 'ws';

import { type Member, newMember, serviceClient } from '../testing/client';
import { eventually } from '../testing/eventually';

/** Listens as the app does; answers the titles of the awards that arrive. */
async function listen({ client }: Member, userId: string): Promise<string[]> {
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

test('a member hears of own new awards, in order, and of nobody else’s', async () => {
  const [mine, other] = [await newMember(), await newMember()];
  const heard = await listen(mine, mine.id);
  const overheard = await listen(other, mine.id);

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
  expect(overheard).toEqual([]);
  for (const { client } of [mine, other]) void client.realtime.disconnect();
});

test.each([
  ['//', undefined],
  ['/realtime/v1/websocket?apikey=vondrel-local-publishable-key', '5'],
])('the server outlives a client that sends nonsense to %s', async (path, message) => {
  const server = process.env.BACKEND_URL!;
  const socket = new WebSocket(server.replace('http', 'ws') + path);
  socket.on('error', () => {});
  if (message) socket.on('open', () => socket.send(message));
  await new Promise((resolve) => socket.on('close', resolve));
  expect((await fetch(`${server}/privacy`)).status).toBe(200);
});
