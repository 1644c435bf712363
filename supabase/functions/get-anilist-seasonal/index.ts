import { toItems } from './items.ts';
import { readSeason } from '../_shared/anilist.ts';
import { backend } from '../_shared/backend.ts';
import { forMembers } from '../_shared/members.ts';
import { jsonResponse } from '../_shared/responses.ts';

const SEASONS = ['WINTER', 'SPRING', 'SUMMER', 'FALL'];
const FRESH_MS = 6 * 3_600_000;
/** How soon AniList is asked again after it has refused a page. */
const RETRY_MS = 10 * 60_000;
/** For callers that want a new page, and for an empty one, which may fill soon. */
const MIN_AGE_MS = 60_000;
/** Pages are stored in one size, so that one caller's small page never cuts another's short. */
const STORED_SIZE = 50;

type StoredPage = { items: unknown[]; has_next_page: boolean; total: number | null };

const isBetween = (value: unknown, min: number, max: number): value is number =>
  Number.isInteger(value) && Number(value) >= min && Number(value) <= max;

async function loadPage(season: string, year: number, page: number, force: boolean) {
  const key = { season, season_year: year, page };
  const pages = () => backend.from('anime_seasonal_page_cache');
  const { data: stored } = await pages().select().match(key).maybeSingle().throwOnError();
  const maxAge = force || stored?.items.length === 0 ? MIN_AGE_MS : FRESH_MS;
  if (stored && Date.now() - Date.parse(stored.updated_at) < maxAge) {
    return { ...(stored as StoredPage), from_cache: true };
  }
  const read = await readSeason(season, year, page, STORED_SIZE).catch((error) => {
    if (!stored?.items.length) throw error;
    console.warn('[anilist]', error.message);
  });
  if (!read) {
    const updated_at = new Date(Date.now() - FRESH_MS + RETRY_MS).toISOString();
    await pages().update({ updated_at }).match(key).throwOnError();
    return { ...(stored as StoredPage), from_cache: true };
  }
  const { media, pageInfo } = read;
  const fresh: StoredPage = {
    items: await toItems(media),
    has_next_page: pageInfo.hasNextPage,
    total: pageInfo.total,
  };
  await pages()
    .upsert({ ...key, ...fresh, updated_at: new Date().toISOString() })
    .throwOnError();
  return { ...fresh, from_cache: false };
}

/** One page of a season's anime, each entry matched to TMDB where that is possible. */
Deno.serve(
  forMembers(async ({ season, year, page = 1, per_page: size = 30, force_refresh }) => {
    const isSeason = typeof season === 'string' && SEASONS.includes(season);
    const isPage = isBetween(page, 1, 1000) && isBetween(size, 1, STORED_SIZE);
    if (!isSeason || !isBetween(year, 1900, 2200) || !isPage) {
      return jsonResponse({ error: 'Season, year or page is not valid.' }, 400);
    }
    const load = (number: number) => loadPage(season, year, number, force_refresh === true);
    const start = (page - 1) * size;
    const number = Math.floor(start / STORED_SIZE) + 1;
    const from = start % STORED_SIZE;
    const first = await load(number);
    const next = from + size > STORED_SIZE && first.has_next_page ? await load(number + 1) : null;
    const items = [...first.items, ...(next?.items ?? [])];
    return jsonResponse({
      season,
      year,
      label: `${season[0]}${season.slice(1).toLowerCase()} ${year}`,
      page,
      has_next_page: items.length > from + size || (next ?? first).has_next_page,
      total: first.total,
      from_cache: first.from_cache,
      items: items.slice(from, from + size),
    });
  }),
);
