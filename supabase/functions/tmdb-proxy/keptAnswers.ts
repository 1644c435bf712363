import { backend } from '../_shared/backend.ts';

/** An answer replaces the one in its slot, so there are never more. The database removes stale ones. */
const SLOTS = 20_000;
const MAX_LENGTH = 100_000;

/** Adds no more than this to the age that TMDB's own caches give an answer. */
const MAX_SECONDS = 3600;

const PLACE = /^\/(movie|tv|person|collection|discover|trending|watch)\/[\w/]+$/;
const PARAMETER =
  /^(language|page|append_to_response|include_image_language|sort_by|watch_region|with(out)?_\w+|\w+\.[gl]te)=[\w.,%-]*$/;

/**
 * Whether a path asks for a title, a person or a list, as any member's app does. A search is a
 * member's own, and so are the ids in an import and a session at TMDB.
 */
function isShared(path: string): boolean {
  const [place = '', ...parameters] = path.split(/[?&]/);
  return path.length < 300 && PLACE.test(place) && parameters.every((one) => PARAMETER.test(one));
}

const slotOf = (path: string) =>
  [...path].reduce((hash, sign) => (hash * 31 + sign.charCodeAt(0)) % SLOTS, 0);

const timeIn = (seconds: number) => new Date(Date.now() + seconds * 1000).toISOString();

const answers = () => backend.from('tmdb_answers');

/**
 * The answer that the last member got for a path, while it is fresh. All members share TMDB's rate
 * limit, and mostly ask about the same titles.
 */
export async function keptAnswer(path: string): Promise<string | undefined> {
  if (!isShared(path)) return undefined;
  const kept = answers()
    .select('answer')
    .match({ slot: slotOf(path), path });
  // One that is fresh for longer was kept before the clock was set back.
  const fresh = kept.gt('fresh_until', timeIn(0)).lte('fresh_until', timeIn(MAX_SECONDS));
  // A database that doesn't respond must leave time for TMDB.
  return (await fresh.abortSignal(AbortSignal.timeout(1000)).maybeSingle()).data?.answer;
}

/** Keeps an answer for as long as TMDB says that it stays the same. */
export async function keepAnswer(path: string, answer: string, headers: Headers): Promise<void> {
  const [, maxAge] = /max-age=(\d+)/.exec(headers.get('cache-control') ?? '') ?? [];
  const seconds = Math.min(Number(maxAge ?? 0) - Number(headers.get('age')), MAX_SECONDS);
  if (!isShared(path) || seconds <= 0 || answer.length > MAX_LENGTH) return;
  const row = { slot: slotOf(path), path, answer, fresh_until: timeIn(seconds) };
  await answers().upsert(row).throwOnError();
}
