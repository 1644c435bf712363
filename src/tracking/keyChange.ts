import type { EpisodeKey } from '@/catalog/episodeKeys';

/**
 * What a tap does to a list of ticks. It names its entries, so that applied to a list that was not known, or
 * has changed since, it touches nothing else.
 */
export type KeyChange = { add: EpisodeKey[]; remove: EpisodeKey[] };

/** A tick, or its removal. */
export const changeOfKey = (key: EpisodeKey, isTicked: boolean): KeyChange =>
  isTicked ? { add: [key], remove: [] } : { add: [], remove: [key] };

/** The keys that are not among the others. */
export function without(keys: EpisodeKey[], others: EpisodeKey[]): EpisodeKey[] {
  const excluded = new Set(others);
  return keys.filter((key) => !excluded.has(key));
}

/** Applies a change to stored keys. */
export function changeKeys(keys: EpisodeKey[] | null, { add, remove }: KeyChange): EpisodeKey[] {
  return [...without(keys ?? [], [...add, ...remove]), ...add];
}

/** The part of a change that makes a difference to these keys. */
export function effectOn(keys: EpisodeKey[], { add, remove }: KeyChange): KeyChange {
  const held = new Set(keys);
  return { add: without(add, keys), remove: remove.filter((key) => held.has(key)) };
}
