import type { Entry } from './viewing.ts';
import type { Rows } from '../rows.ts';

export function entryRows(entries: Entry[]): Required<Pick<Rows, 'watchlist' | 'watch_log'>> {
  return {
    watchlist: entries.map(({ row }) => row),
    watch_log: entries.flatMap(({ log }) => log),
  };
}
