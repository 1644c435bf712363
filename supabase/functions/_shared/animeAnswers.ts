import { backend } from './backend.ts';
import { forMembers } from './members.ts';
import { jsonResponse } from './responses.ts';
import { isNoAnime, type TitleFacts, titleFacts } from './titles.ts';
import { readTmdb, type TmdbTitle } from './tmdb.ts';

const FRESH_MS = 24 * 3_600_000;
/** For a title that AniList did not answer for. */
const RETRY_MS = 10 * 60_000;

type Kind = 'rating' | 'seasons';
type Answer = { matched: boolean };
type Details = TmdbTitle & { genres?: { id: number }[] };

/** By TMDB, not by what the member sent: the answer is stored for all. */
async function factsOf(mediaType: string, tmdbId: number): Promise<TitleFacts | null> {
  const details = await readTmdb<Details>(`/${mediaType}/${tmdbId}`);
  return (
    details &&
    titleFacts({
      media_type: mediaType,
      title: details.title ?? details.name,
      original_title: details.original_title ?? details.original_name,
      release_date: details.release_date ?? details.first_air_date,
      genre_ids: details.genres?.map(({ id }) => id),
    })
  );
}

async function answerFor(
  key: { kind: Kind; media_type: string; tmdb_id: number },
  ask: (title: TitleFacts) => Promise<Answer>,
): Promise<Answer | null> {
  const answers = () => backend.from('anilist_answers');
  const { data: stored } = await answers().select().match(key).maybeSingle().throwOnError();
  if (stored && Date.parse(stored.due_at) > Date.now()) return stored.answer;

  const title = await factsOf(key.media_type, key.tmdb_id);
  if (!title || isNoAnime(title)) return { matched: false };
  const fresh = await ask(title).catch((error) => console.warn('[anilist]', error.message));
  const answer = fresh ?? stored?.answer ?? null;
  const due_at = new Date(Date.now() + (fresh ? FRESH_MS : RETRY_MS)).toISOString();
  await answers()
    .upsert({ ...key, answer, due_at })
    .throwOnError();
  return answer;
}

/**
 * Wraps a handler that asks AniList about a title: requires a signed-in member and an anime. AniList allows 30 requests
 * a minute for all members together, and at times refuses all, so each answer is stored, and an old one serves until
 * there is a new one.
 */
export function forAnime(kind: 'rating' | 'seasons', ask: (title: TitleFacts) => Promise<Answer>) {
  return forMembers(async (body) => {
    const sent = titleFacts(body);
    const tmdb_id = Number(body.tmdb_id);
    if (!Number.isInteger(tmdb_id) || tmdb_id <= 0) {
      return jsonResponse({ error: 'A title needs its tmdb_id.' }, 400);
    }
    if (isNoAnime(sent)) return jsonResponse({ matched: false, skipped: true, error: null });
    const answer = await answerFor({ kind, media_type: sent.mediaType, tmdb_id }, ask);
    if (!answer) return jsonResponse({ error: 'AniList did not respond.' }, 502);
    return jsonResponse({ ...answer, skipped: false, error: null });
  });
}
