import type { Catalogue } from '../catalogue/catalogue.ts';
import { entryRows } from '../library/entryRows.ts';
import { filmEntry, seriesEntry } from '../library/viewing.ts';
import type { Rows } from '../rows.ts';

/** The admin's small library. */
export function adminRows(catalogue: Catalogue): Rows {
  const { start } = catalogue;
  const member = 'admin';
  return entryRows([
    seriesEntry(member, { series: catalogue.byLabel('S08'), runs: [[6, 40, 5]] }, start),
    seriesEntry(member, { series: catalogue.byLabel('S16'), runs: [[12, 300, 280]] }, start),
    seriesEntry(member, { series: catalogue.byLabel('S02'), runs: [[4, 50, 29]] }, start),
    filmEntry(member, { film: catalogue.byLabel('F19'), seen: [120] }, start),
    filmEntry(member, { film: catalogue.byLabel('F05'), added: 12 }, start),
  ]);
}
