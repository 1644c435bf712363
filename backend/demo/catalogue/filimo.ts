import type { Catalogue } from './catalogue.ts';
import type { AnyTitle } from './lists.ts';

/** The titles that Filimo's search finds. */
export function filimoTitles(catalogue: Catalogue): AnyTitle[] {
  return [catalogue.byLabel('S03'), catalogue.byLabel('F12')];
}

/** Where a title can be looked up at Filimo: invented ones have no page of their own there. */
export function filimoUrl(name: string): string {
  return `https://www.filimo.com/search/${encodeURIComponent(name)}`;
}
