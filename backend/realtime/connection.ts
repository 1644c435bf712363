import type { WebSocket } from 'ws';

import {
  type Column,
  subscriptionError,
  type Insert,
  readInsert,
  type Subscription,
} from './changes.ts';
import type { Caller, Database } from '../database/database.ts';

type Message = [
  joinRef: string | null,
  ref: string | null,
  topic: string,
  event: string,
  payload: Payload,
];
type Payload = { access_token?: string; config?: { postgres_changes?: Subscription[] } };
type Channel = {
  joinRef: string | null;
  caller: Caller;
  subscriptions: (Subscription & { id: number })[];
};

/** Of a connection's channels, and of its subscriptions: each of those looks up every new row. */
const MAX_PER_CONNECTION = 20;

export type Connection = { report: (insert: Insert) => Promise<void> };

/** One client's connection: manages its channels and forwards new rows. */
export function openConnection(
  socket: WebSocket,
  database: Database,
  tables: Map<string, Column[]>,
  callerOf: (token: string | undefined) => Caller,
): Connection {
  const channels = new Map<string, Channel>();
  let lastId = 0;

  function send(
    joinRef: string | null,
    ref: string | null,
    topic: string,
    event: string,
    payload: object,
  ) {
    socket.send(JSON.stringify([joinRef, ref, topic, event, payload]));
  }

  function join(topic: string, joinRef: string | null, { config, access_token }: Payload): object {
    const subscriptions = config?.postgres_changes ?? [];
    const errors = subscriptions
      .map((subscription) => subscriptionError(subscription, tables))
      .filter(Boolean);
    if (errors.length > 0) throw new Error(errors.join('. '));
    const others = [...channels].filter(([name]) => name !== topic);
    const held = others.flatMap(([, channel]) => channel.subscriptions);
    if (Math.max(others.length + 1, held.length + subscriptions.length) > MAX_PER_CONNECTION) {
      throw new Error(`A connection holds at most ${MAX_PER_CONNECTION} subscriptions`);
    }
    const numbered = subscriptions.map((subscription) => ({ ...subscription, id: ++lastId }));
    channels.set(topic, { joinRef, caller: callerOf(access_token), subscriptions: numbered });
    return { postgres_changes: numbered };
  }

  function handle([joinRef, , topic, event, payload]: Message): object {
    switch (event) {
      case 'phx_join':
        return join(topic, joinRef, payload);
      case 'phx_leave':
        channels.delete(topic);
        return {};
      case 'access_token': {
        const channel = channels.get(topic);
        if (channel) channel.caller = callerOf(payload.access_token);
        return {};
      }
      case 'heartbeat':
        return {};
      default:
        throw new Error(`${event} is not supported`);
    }
  }

  socket.on('message', (data) => {
    const message = readMessage(String(data));
    if (!message) return socket.close(1003, 'Messages are JSON lists');
    const [joinRef, ref, topic] = message;
    try {
      send(joinRef, ref, topic, 'phx_reply', { status: 'ok', response: handle(message) });
    } catch (error) {
      const reason = error instanceof Error ? error.message : String(error);
      send(joinRef, ref, topic, 'phx_reply', { status: 'error', response: { reason } });
    }
  });

  async function report(insert: Insert): Promise<void> {
    for (const [topic, { joinRef, caller, subscriptions }] of channels) {
      // Without a session there is nothing to read, and hundreds of look-ups would block the others.
      if (caller.role === 'anon') continue;
      for (const subscription of subscriptions.filter(({ table }) => table === insert.table)) {
        if (Number(caller.claims.exp) * 1000 < Date.now()) continue;
        const record = await readInsert(database, caller, insert, subscription);
        if (!record) continue;
        const data = {
          type: 'INSERT',
          schema: 'public',
          table: insert.table,
          commit_timestamp: new Date().toISOString(),
          columns: tables.get(insert.table),
          record,
          errors: null,
        };
        send(joinRef, null, topic, 'postgres_changes', { ids: [subscription.id], data });
      }
    }
  }

  return { report };
}

function readMessage(text: string): Message | undefined {
  try {
    const message = JSON.parse(text);
    if (!Array.isArray(message)) return undefined;
    // These fields are echoed in the reply, where deeply nested ones would overflow the stack.
    const isFlat = message.slice(0, 4).every((field) => typeof field !== 'object' || !field);
    return isFlat ? (message as Message) : undefined;
  } catch {
    return undefined;
  }
}
