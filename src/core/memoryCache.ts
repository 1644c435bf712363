type Entry<Value> = { value: Value; storedAt: number; ttlMs: number };

type Options = {
  /** How long an entry counts when it is stored without a time of its own; for ever by default. */
  ttlMs?: number;
  /** Beyond this many the oldest entry goes; unbounded by default. */
  capacity?: number;
  /** Reading an entry makes it young again, so that those in use stay. */
  keepsRead?: boolean;
};

type MemoryCache<Value> = {
  /** The value held, undefined when there is none or its time is over. */
  get: (key: string) => Value | undefined;
  set: (key: string, value: Value, ttlMs?: number) => void;
  delete: (key: string) => void;
  clear: () => void;
};

/** Answers held for this run of the app. */
export function createMemoryCache<Value>({
  ttlMs: defaultTtlMs = Infinity,
  capacity = Infinity,
  keepsRead = false,
}: Options = {}): MemoryCache<Value> {
  // A map keeps the order of insertion, so its first key is the oldest entry.
  const entries = new Map<string, Entry<Value>>();
  return {
    get(key) {
      const entry = entries.get(key);
      if (!entry) return undefined;
      const over = Date.now() - entry.storedAt >= entry.ttlMs;
      if (over || keepsRead) entries.delete(key);
      if (over) return undefined;
      if (keepsRead) entries.set(key, entry);
      return entry.value;
    },
    set(key, value, ttlMs = defaultTtlMs) {
      entries.delete(key);
      entries.set(key, { value, storedAt: Date.now(), ttlMs });
      if (entries.size > capacity) entries.delete(entries.keys().next().value as string);
    },
    delete: (key) => void entries.delete(key),
    clear: () => entries.clear(),
  };
}

/** Lets callers that ask for the same thing at the same time share one request. */
export function createInFlight<Value>() {
  const pending = new Map<string, Promise<Value>>();
  return (key: string, start: () => Promise<Value>): Promise<Value> => {
    const running = pending.get(key);
    if (running) return running;
    const request = start().finally(() => pending.delete(key));
    pending.set(key, request);
    return request;
  };
}
