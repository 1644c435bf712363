import { instantOfDay } from '@/core/values/calendarDay';
import { type CsvRow, headerContains, parseCsv } from '@/importers/files/csv';
import { inSlices } from '@/importers/files/inSlices';
import { rewriteStamps, stampToIso } from '@/importers/files/stamps';

export type ImdbCsvItem = {
  imdbId: string;
  title: string;
  originalTitle: string;
  /** Unknown when the account is in another language than English, as IMDb translates the types. */
  kind: 'movie' | 'tv' | 'episode' | 'unknown';
  year: number | null;
  yourRating: number | null;
  ratedAt: string | null;
  isRatedAtUnreadable: boolean;
  addedAt: string | null;
  /** A score is the only sign that a title was seen. */
  watched: boolean;
};

type ImdbCsvStats = ReturnType<typeof summarize>;

export type ImdbCsvParseResult = { items: ImdbCsvItem[]; stats: ImdbCsvStats; skipped: number };

const EXCLUDED_TYPES = ['videogame', 'podcastseries', 'podcastepisode', 'musicvideo'];
const FILM_TYPES = ['', 'movie', 'tvmovie', 'tvspecial', 'short', 'tvshort', 'video', 'videomovie'];

export function textLooksLikeImdbCsv(text: string): boolean {
  return headerContains(text, ['const', 'title type']);
}

/** "TV Mini Series" was "tvMiniSeries" in exports before August 2024. */
function kindFromTitleType(titleType: string): ImdbCsvItem['kind'] | null {
  const type = titleType.toLowerCase().replace(/[\s-]/g, '');
  if (EXCLUDED_TYPES.includes(type)) return null;
  if (type === 'tvepisode') return 'episode';
  if (type === 'miniseries' || /^tv.*series/.test(type)) return 'tv';
  return FILM_TYPES.includes(type) ? 'movie' : 'unknown';
}

function toInt(text: string): number | null {
  const number = parseInt(text.replace(/[^\d-]/g, ''), 10);
  return Number.isFinite(number) ? number : null;
}

function parseYourRating(text: string): number | null {
  const rating = toInt(text) ?? 0;
  return rating >= 1 && rating <= 10 ? rating : null;
}

/** A month or year gives its first day. */
function ratedDateToIso(text: string): string | null {
  const [, year, month = '01', day = '01'] = /^(\d{4})(?:-(\d\d)(?:-(\d\d))?)?$/.exec(text) ?? [];
  return stampToIso(year ? instantOfDay(`${year}-${month}-${day}`) : text);
}

function fieldOf(row: CsvRow, column: string): string {
  const lower = column.toLowerCase();
  const name = column in row ? column : Object.keys(row).find((key) => key.toLowerCase() === lower);
  return (name && row[name]?.trim()) || '';
}

function toItem(row: CsvRow): ImdbCsvItem | null {
  const field = (column: string) => fieldOf(row, column);
  const imdbId = field('Const');
  const kind = kindFromTitleType(field('Title Type'));
  const title = field('Title') || field('Original Title');
  if (!/^tt\d+$/i.test(imdbId) || !kind || !title) return null;
  const yourRating = parseYourRating(field('Your Rating'));
  const ratedAt = ratedDateToIso(field('Date Rated'));
  return {
    imdbId,
    title,
    originalTitle: field('Original Title') || title,
    kind,
    year: toInt(field('Year')),
    yourRating,
    ratedAt,
    isRatedAtUnreadable: !ratedAt && !!field('Date Rated'),
    addedAt: ratedDateToIso(field('Created') || field('Date Added')),
    watched: yourRating !== null,
  };
}

function summarize(items: ImdbCsvItem[]) {
  const countOf = (kind: ImdbCsvItem['kind']) => items.filter((item) => item.kind === kind).length;
  const rated = items.filter((item) => item.watched).length;
  return {
    total: items.length,
    movies: countOf('movie'),
    shows: countOf('tv'),
    episodes: countOf('episode'),
    watched: rated,
    watchlist: items.length - rated,
    rated,
  };
}

const isDateColumn = (column: string) => /^(date |created$)/i.test(column);

/** One item per IMDb id. Unusable rows are counted as skipped. */
export async function parseImdbCsv(text: string): Promise<ImdbCsvParseResult> {
  const byId = new Map<string, ImdbCsvItem>();
  let skipped = 0;
  const rows = await parseCsv(text);
  await rewriteStamps(rows, isDateColumn);
  await inSlices(rows, (row) => {
    const item = toItem(row);
    const kept = item && byId.get(item.imdbId);
    if (!item) skipped += 1;
    else if (!kept || (item.watched && !kept.watched)) byId.set(item.imdbId, item);
  });
  const items = [...byId.values()];
  return { items, stats: summarize(items), skipped };
}
