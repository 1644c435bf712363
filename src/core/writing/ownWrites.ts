import { captureUser, onUserChange } from '@/core/account/userChange';
import { createQueue, type Queue } from '@/core/async/queue';
import { createSignal } from '@/core/async/signal';

type Entry<Value> = {
  /** What screens show. */
  value: Value;
  stored: Value;
  latestChange: object;
  /** Infinity while a write is under way. */
  endedAt: number;
};

/**
 * The values that the user has just changed, by key, for all screens that show them. A screen opened
 * during a slow write would otherwise show the value from before it. Call this at the top level.
 */
export function createOwnWrites<Key, Value>() {
  const entries = new Map<Key, Entry<Value>>();
  const queues = new Map<Key, Queue>();
  const shown = createSignal<{ key: Key; value: Value }>();
  let clock = 0;
  onUserChange(() => {
    entries.clear();
    queues.clear();
  });

  /** Shows a change of the `stored` value. Call the returned function when its write has ended. */
  function begin(key: Key, value: Value, stored: Value): (hasArrived: boolean) => void {
    const change = {};
    const earlier = entries.get(key);
    const entry = earlier?.endedAt === Infinity ? earlier : ({ stored } as Entry<Value>);
    Object.assign(entry, { value, latestChange: change, endedAt: Infinity });
    entries.set(key, entry);
    shown.emit({ key, value });

    return (hasArrived) => {
      if (entries.get(key) !== entry) return;
      if (hasArrived) entry.stored = value;
      if (entry.latestChange !== change) return;
      clock += 1;
      Object.assign(entry, { value: entry.stored, endedAt: clock });
      shown.emit({ key, value: entry.stored });
    };
  }

  return {
    /** Hears what to show: each change at once, and the stored value when its write has ended. */
    subscribe: shown.subscribe,
    begin,
    /** `begin` with the write itself, which waits for the earlier ones of its key and may throw. */
    async send<Response>(
      key: Key,
      { value, stored }: { value: Value; stored: Value },
      write: () => PromiseLike<Response>,
    ): Promise<Response> {
      const isSameUser = captureUser();
      const enqueue = queues.get(key) ?? createQueue();
      queues.set(key, enqueue);
      const end = begin(key, value, stored);
      return enqueue(async () => {
        let hasArrived = false;
        try {
          if (!isSameUser()) throw new Error('The user has changed.');
          const response = await write();
          hasArrived = true;
          return response;
        } finally {
          end(hasArrived);
        }
      });
    },
    /** Call before a read. The returned function gives the values that its response may lack. */
    startRead(): () => Map<Key, Value> {
      const startedAt = clock;
      return () => {
        const missing = new Map<Key, Value>();
        for (const [key, { value, endedAt }] of entries) {
          if (endedAt > startedAt) missing.set(key, value);
        }
        return missing;
      };
    },
  };
}
