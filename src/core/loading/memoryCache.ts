import { isExpired } from '@/core/values/calendarDay';

type Entry<Value> = { value: Value; storedAt: number; ttlMs: number };

type Options = {
  /** The default time to live; unlimited if omitted. */
  ttlMs?: number;
  /** Above this size the oldest entry is evicted; unbounded by default. */
  capacity?: number;
  /** Evicts the least recently read entry instead of the oldest. */
  lru?: boolean;
};

type MemoryCache<Value> = {
  /** The cached value; undefined if it is missing or expired. */
  get: (key: string) => Value | undefined;
  set: (key: string, value: Value, ttlMs?: number) => void;
  delete: (key: string) => void;
  clear: () => void;
};

/** An in-memory cache with optional expiry and capacity. */
export function createMemoryCache<Value>({
  ttlMs: defaultTtlMs = Infinity,
  capacity = Infinity,
  lru = false,
}: Options = {}): MemoryCache<Value> {
  // A map keeps the order of insertion, so its first key is the oldest entry.
  const entries = new Map<string, Entry<Value>>();
  return {
    get(key) {
      const entry = entries.get(key);
      if (!entry) return undefined;
      const isOver = isExpired(entry.storedAt, entry.ttlMs);
      if (isOver || lru) entries.delete(key);
      if (isOver) return undefined;
      if (lru) entries.set(key, entry);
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

/** Lets concurrent callers with the same key share one request. */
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
