import { type EpisodeKey, episodeKey, parseEpisodeKey } from '@/catalog/episodeKeys';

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

/** Old rows hold padded keys; "S01E02" means S1E2. */
export function unpadded(key: EpisodeKey): EpisodeKey {
  const position = parseEpisodeKey(key);
  return position ? episodeKey(position.season, position.episode) : key;
}

/** Applies a change to stored keys. An added key replaces an old padded one of the same episode. */
export function changeKeys(keys: EpisodeKey[] | null, { add, remove }: KeyChange): EpisodeKey[] {
  const touched = new Set([...add, ...remove].map(unpadded));
  return [...(keys ?? []).filter((key) => !touched.has(unpadded(key))), ...add];
}

/** The part of a change that makes a difference to these keys. */
export function effectOn(keys: EpisodeKey[], { add, remove }: KeyChange): KeyChange {
  const held = new Set(keys.map(unpadded));
  return {
    add: add.filter((key) => !held.has(unpadded(key))),
    remove: remove.filter((key) => held.has(unpadded(key))),
  };
}
