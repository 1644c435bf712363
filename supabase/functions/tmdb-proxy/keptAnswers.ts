import { backend } from '../_shared/backend.ts';

/** An answer replaces the one in its slot. So the table takes some 70 MB, at worst 250. */
const SLOTS = 10_000;
const MAX_LENGTH = 20_000;

/** Adds no more than this to the age that TMDB's own caches give an answer. */
const MAX_SECONDS = 3600;

/** What members search for stays out of the database. */
const isSearch = (path: string) => path.startsWith('/search/');

const slotOf = (path: string) =>
  [...path].reduce((hash, sign) => (hash * 31 + sign.charCodeAt(0)) % SLOTS, 0);

const answers = () => backend.from('tmdb_answers');

/**
 * The answer that the last member got for a path, while it is fresh. All members share TMDB's rate
 * limit, and mostly ask about the same titles.
 */
export async function keptAnswer(path: string): Promise<string | undefined> {
  if (isSearch(path)) return undefined;
  const now = new Date().toISOString();
  const fresh = answers().select('answer').gt('fresh_until', now);
  // A database that doesn't respond must leave time for TMDB.
  const kept = fresh.match({ slot: slotOf(path), path }).abortSignal(AbortSignal.timeout(1000));
  return (await kept.maybeSingle()).data?.answer;
}

/** Keeps an answer for as long as TMDB says that it stays the same. */
export async function keepAnswer(path: string, answer: string, headers: Headers): Promise<void> {
  const [, maxAge = 0] = /max-age=(\d+)/.exec(headers.get('cache-control') ?? '') ?? [];
  const seconds = Math.min(Number(maxAge), MAX_SECONDS);
  if (isSearch(path) || !seconds || answer.length > MAX_LENGTH) return;
  const fresh_until = new Date(Date.now() + seconds * 1000).toISOString();
  await answers()
    .upsert({ slot: slotOf(path), path, answer, fresh_until })
    .throwOnError();
}
