import type { MediaType } from '@/core/backend/database';
import type { CsvRow } from '@/importers/files/csv';
import { parseRecords, positiveInt, trimmedText } from '@/importers/files/entries';
import { normalizeTitle } from '@/importers/tvtime/titleKeys';
import type {
  TvTimeComment,
  TvTimeExport,
  TvTimeList,
  TvTimeListItem,
} from '@/importers/tvtime/types';

export const parseMediaType = (type: unknown): MediaType =>
  trimmedText(type).toLowerCase() === 'movie' ? 'movie' : 'tv';

function itemsByPattern(text: string, pattern: RegExp, idGroup: 1 | 2): TvTimeListItem[] {
  const items = new Map<number, TvTimeListItem>();
  for (const match of text.matchAll(pattern)) {
    const tvdbId = positiveInt(match[idGroup]);
    if (!tvdbId || items.has(tvdbId)) continue;
    const mediaType = parseMediaType(match[3 - idGroup]);
    items.set(tvdbId, { mediaType, tvdbId, title: null, uuid: match[3] });
  }
  return [...items.values()];
}

/** A list's `objects` field: a JSON array, or maps printed as "[map[id:1 type:series]]". */
function parseObjects(text: string): TvTimeListItem[] {
  const fromJson = parseRecords(text)
    .map((item) => ({
      mediaType: parseMediaType(item.type ?? item.item_type),
      tvdbId: positiveInt(item.id ?? item.tvdb_id ?? item.series_id),
      title: trimmedText(item.name) || null,
    }))
    .filter((item) => item.tvdbId);
  if (fromJson.length) return fromJson;
  const idFirst = itemsByPattern(text, /id:(\d+)\s+type:(\w+)(?:\s+uuid:([\w-]+))?/g, 1);
  return idFirst.length ? idFirst : itemsByPattern(text, /type:(\w+)\s+id:(\d+)/g, 2);
}

/** One row per list. */
export function parseProdLists(rows: CsvRow[]): TvTimeList[] {
  return rows
    .map((row) => ({
      name: trimmedText(row.name),
      description: trimmedText(row.description) || null,
      isPublic: row.is_public === 'true' || row.is_public === '1',
      items: parseObjects(trimmedText(row.objects)),
    }))
    .filter((list) => list.name);
}

const UUID = /[\da-f]{8}(?:-[\da-f]{4}){3}-[\da-f]{12}/g;

/** Names the films that a list has only by ids: the catalogue finds a film by its name alone. */
export function nameListedFilms({ lists, movieRows }: TvTimeExport): void {
  const titles = new Map<string, string>();
  for (const row of movieRows) {
    const { movie_name: name = '', release_date: released } = row;
    const title = released ? `${normalizeTitle(name)} (${released.slice(0, 4)})` : name;
    for (const uuid of Object.values(row).join(' ').match(UUID) ?? []) titles.set(uuid, title);
  }
  for (const item of lists.flatMap(({ items }) => items))
    if (item.uuid) item.title = titles.get(item.uuid) ?? null;
}

/** One row per item. */
export function parseFlatLists(rows: CsvRow[]): TvTimeList[] {
  const lists = new Map<string, TvTimeList>();
  for (const row of rows) {
    const name = trimmedText(row.list_name);
    if (!row.list_id || !name) continue;
    const list = lists.get(row.list_id) ?? { name, description: null, isPublic: false, items: [] };
    lists.set(row.list_id, list);
    const tvdbId = positiveInt(row.tvdb_id);
    if (tvdbId)
      list.items.push({
        mediaType: parseMediaType(row.item_type),
        tvdbId,
        title: trimmedText(row.name) || null,
      });
  }
  return [...lists.values()];
}

function readComments(
  rows: CsvRow[],
  fields: (row: CsvRow) => Partial<TvTimeComment>,
): TvTimeComment[] {
  return rows
    .map((row): TvTimeComment => ({
      mediaType: 'tv',
      title: trimmedText(row.tv_show_name),
      season: null,
      episode: null,
      body: trimmedText(row.comment),
      createdAt: row.created_at || null,
      ...fields(row),
    }))
    .filter((comment) => comment.title && comment.body);
}

export const parseShowComments = (rows: CsvRow[]) => readComments(rows, () => ({}));

export function parseEpisodeComments(rows: CsvRow[]): TvTimeComment[] {
  return readComments(rows, (row) => ({
    season: positiveInt(row.episode_season_number),
    episode: positiveInt(row.episode_number),
  }));
}

/** Comments on films and series in one file, mixed with likes. */
export function parseProdComments(rows: CsvRow[]): TvTimeComment[] {
  const comments = rows.filter((row) => row.type?.toLowerCase() !== 'like');
  return readComments(comments, (row) => ({
    mediaType: trimmedText(row.movie_name) ? 'movie' : 'tv',
    title: trimmedText(row.movie_name) || trimmedText(row.series_name),
    body: trimmedText(row.text),
  }));
}
