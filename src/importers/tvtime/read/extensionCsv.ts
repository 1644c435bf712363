import type { JsonRecord } from '@/core/values/jsonValues';
import type { CsvRow } from '@/importers/files/csv';
import { inSlices } from '@/importers/files/inSlices';

/** Records in the form in which browser extensions save them as JSON. */
export type SavedRecords = { kind: 'lists' | 'films' | 'series'; records: JsonRecord[] };

const isTrue = (text: string | undefined) => text?.toLowerCase() === 'true' || text === '1';

function toFilm(row: CsvRow): JsonRecord {
  return { ...row, is_watched: isTrue(row.is_watched) };
}

/** A series, or one of its episodes. */
function toSeries(row: CsvRow): JsonRecord {
  const episode = {
    number: row.episode,
    special: isTrue(row.special) || isTrue(row.is_special),
    is_watched: isTrue(row.is_watched),
    watched_at: row.watched_at,
  };
  return {
    title: row.title,
    status: row.status,
    created_at: row.created_at,
    // An episode's own id says nothing of its series.
    id: { tvdb: row.series_tvdb_id ?? (row.type === 'episode' ? null : row.tvdb_id) },
    seasons: [{ number: row.season, episodes: [episode] }],
  };
}

const isFilm = (row: CsvRow) =>
  row.type ? row.type === 'movie' : row.is_watched !== undefined && row.episode === undefined;

/**
 * A CSV file of a browser extension. Some save series, episodes and films in one file, with a
 * `type`, some in one each. Every list has a file of its own.
 */
export async function toSavedRecords(fileName: string, rows: CsvRow[]): Promise<SavedRecords[]> {
  if (/^favorites/i.test(fileName)) return [];
  const [, listName] = /^list_(.+)\.csv$/i.exec(fileName) ?? [];
  if (listName) {
    const items = rows.map((row) => ({ ...row, name: row.title }));
    return [{ kind: 'lists', records: [{ name: listName, items }] }];
  }
  const films: JsonRecord[] = [];
  const series: JsonRecord[] = [];
  await inSlices(rows, (row) => {
    if (isFilm(row)) films.push(toFilm(row));
    else series.push(toSeries(row));
  });
  return [
    { kind: 'films', records: films },
    { kind: 'series', records: series },
  ];
}
