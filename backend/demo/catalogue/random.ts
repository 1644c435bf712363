const SEED = 0x811c9dc5;

/** A deterministic integer hash of the parts. */
export function hash(...parts: (string | number)[]): number {
  let value = SEED;
  for (const part of parts) {
    if (typeof part === 'number') value = Math.imul(value ^ part, 0x01000193);
    else {
      for (let index = 0; index < part.length; index++) {
        value = Math.imul(value ^ part.charCodeAt(index), 0x01000193);
      }
    }
    value = Math.imul(value ^ (value >>> 15), 0x2c1b3c6d);
  }
  value = Math.imul(value ^ (value >>> 16), 0x85ebca6b);
  value = Math.imul(value ^ (value >>> 13), 0xc2b2ae35);
  return (value ^ (value >>> 16)) >>> 0;
}

/** Like `hash`, between 0 and 1. */
export function share(...parts: (string | number)[]): number {
  return hash(...parts) / 0x1_0000_0000;
}

export function between(low: number, high: number, ...parts: (string | number)[]): number {
  return low + Math.floor(share(...parts) * (high - low + 1));
}

export function pick<T>(list: readonly T[], ...parts: (string | number)[]): T {
  return list[hash(...parts) % list.length] as T;
}

/** Distinct entries of the list, in an order seeded by the parts. */
export function pickSome<T>(list: readonly T[], count: number, ...parts: (string | number)[]): T[] {
  const seed = hash(...parts);
  const picked = new Set<T>();
  const wanted = Math.min(count, new Set(list).size);
  for (let turn = 0; picked.size < wanted; turn++) {
    picked.add(list[hash(seed, turn) % list.length] as T);
  }
  return [...picked];
}
