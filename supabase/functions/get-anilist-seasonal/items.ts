import type { SeasonEntry } from '../_shared/anilist.ts';
import { backend } from '../_shared/backend.ts';
import { findEarlier, searchMatch, withoutSeason } from '../_shared/matching.ts';
import { readTmdb, type TmdbTitle } from '../_shared/tmdb.ts';

/** Entries looked up at once, well under TMDB's rate limit. */
const BATCH_SIZE = 5;

type Match = { anilist_id: number; tmdb_id: number | null; media_type: string | null };

const matches = () => backend.from('seasonal_matches');
const dateOf = (title: TmdbTitle | null) => title?.first_air_date || title?.release_date || null;
const nameOf = ({ title }: SeasonEntry) => title.english ?? title.romaji ?? title.native;

/** TMDB has a later season under its series, but a sequel of a film as a film of its own. */
async function searchTitle(entry: SeasonEntry, mediaType: string) {
  const { english, romaji, native } = entry.title;
  const wanted = { titles: [english, romaji, native], year: entry.startDate.year };
  const search = async (text: string) => {
    const path = `/search/${mediaType}?query=${encodeURIComponent(text)}`;
    return (await readTmdb<{ results?: TmdbTitle[] }>(path))?.results ?? [];
  };
  const namesOf = (hit: TmdbTitle) => ({
    titles: [hit.name, hit.title, hit.original_name, hit.original_title],
    year: Number(dateOf(hit)?.slice(0, 4)) || null,
  });
  const match = await searchMatch(wanted, search, namesOf);
  if (match || mediaType === 'movie') return match;
  return searchMatch(withoutSeason(wanted), search, namesOf, findEarlier);
}

/** Records a guess, or that there is none. A stored match, such as an admin's, is never replaced. */
async function saveGuess(entry: SeasonEntry, guess: Omit<Match, 'anilist_id'>, isKnown: boolean) {
  const row = { ...guess, title: nameOf(entry), updated_at: new Date().toISOString() };
  const write = isKnown
    ? matches().update(row).eq('anilist_id', entry.id).is('tmdb_id', null)
    : matches().upsert({ ...row, anilist_id: entry.id }, { ignoreDuplicates: true });
  await write.throwOnError();
}

async function toItem(entry: SeasonEntry, match: Match | undefined) {
  const mediaType =
    (match?.tmdb_id && match.media_type) || (entry.format === 'MOVIE' ? 'movie' : 'tv');
  const title = match?.tmdb_id
    ? await readTmdb<TmdbTitle>(`/${mediaType}/${match.tmdb_id}`)
    : await searchTitle(entry, mediaType);
  const tmdbId = match?.tmdb_id ?? title?.id ?? null;
  if (!match?.tmdb_id) await saveGuess(entry, { tmdb_id: tmdbId, media_type: mediaType }, !!match);
  const name = title?.name ?? title?.title ?? null;
  return {
    tmdb_id: tmdbId,
    media_type: mediaType,
    format: entry.format,
    title: name ?? nameOf(entry),
    title_english: entry.title.english,
    title_romaji: entry.title.romaji,
    name,
    year: entry.seasonYear ?? entry.startDate.year,
    poster_path: title?.poster_path ?? null,
    first_air_date: dateOf(title),
    original_language: title?.original_language ?? 'ja',
    episodes: entry.episodes,
    studio: entry.studios.nodes[0]?.name ?? null,
  };
}

/** The entries as the app reads them, with their TMDB titles. */
export async function toItems(entries: SeasonEntry[]) {
  const ids = entries.map((entry) => entry.id);
  const { data } = await matches().select().in('anilist_id', ids).throwOnError();
  const known = new Map((data as Match[]).map((match) => [match.anilist_id, match]));
  const items = [];
  for (let start = 0; start < entries.length; start += BATCH_SIZE) {
    const batch = entries.slice(start, start + BATCH_SIZE);
    items.push(...(await Promise.all(batch.map((entry) => toItem(entry, known.get(entry.id))))));
  }
  return items;
}
