import { byPopularity, type AnyTitle } from '../../demo/catalogue/lists.ts';
import type { Person } from '../../demo/catalogue/types.ts';

/** Ignores letter case, accents, apostrophes, punctuation and the Arabic forms of Persian letters. */
function plain(text: string): string {
  return text
    .normalize('NFKD')
    .replace(/[\p{M}'’]/gu, '')
    .replace(/[يى]/g, 'ی')
    .replace(/ك/g, 'ک')
    .toLowerCase()
    .replace(/[^\p{L}\p{N}]+/gu, ' ')
    .trim();
}

/** 0 for an exact match, 1 for a prefix, 2 for a substring. */
function distance(names: string[], wanted: string): number {
  if (names.includes(wanted)) return 0;
  if (names.some((name) => name.startsWith(wanted))) return 1;
  return names.some((name) => name.includes(wanted)) ? 2 : Infinity;
}

/** The entries with a matching name, best first. */
export function searchNames<T extends { popularity: number }>(
  entries: T[],
  query: string,
  namesOf: (entry: T) => string[],
): T[] {
  const wanted = plain(query);
  if (!wanted) return [];
  return entries
    .map((entry) => ({ entry, distance: distance(namesOf(entry).map(plain), wanted) }))
    .filter((hit) => hit.distance < Infinity)
    .toSorted((a, b) => a.distance - b.distance || byPopularity(a.entry, b.entry))
    .map((hit) => hit.entry);
}

/** Titles by their English, original or Persian name, people by theirs. */
export function search<T extends AnyTitle | Person>(entries: T[], query: string): T[] {
  return searchNames(entries, query, (entry) =>
    'mediaType' in entry
      ? [entry.name, entry.originalName, entry.nameFa ?? '']
      : [entry.name, entry.originalName],
  );
}
