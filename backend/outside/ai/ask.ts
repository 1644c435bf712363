import { type AiCall, type Locale, localeOf, recordUse, synopsis } from './aiCall.ts';
import type { Episode, Film, Series } from '../../demo/catalogue/types.ts';
import { HttpError } from '../../server/httpError.ts';

type Row = {
  tmdb_id: number;
  media_type: 'movie' | 'tv';
  watched_count: number | null;
  up_next_season: number | null;
  up_next_episode: number | null;
  last_watched_season: number | null;
  last_watched_episode: number | null;
};

type Question = { id: string; locale: Locale; minute: number };

/** `place` is all that the text depends on besides title, question and language. */
type Answer = { place: string; text: string };

const TEXTS = {
  en: {
    episode: ({ number, name }: Episode) => `Episode ${number}, “${name}”`,
    moment: (minute: number) => `You are about ${minute} minutes in. This is what led up to it:`,
  },
  fa: {
    episode: ({ number }: Episode) => `قسمت ${number}`,
    moment: (minute: number) => `حدود دقیقهٔ ${minute} هستید. ماجرا تا اینجا این بوده:`,
  },
};

const notApplicable = () =>
  new HttpError(422, 'question_not_applicable', 'That question does not apply here.');
const noSource = () => new HttpError(422, 'not_enough_source', 'Too little is written about this.');

function premise(title: Film | Series, locale: Locale): Answer {
  if (!title.overview) throw noSource();
  return { place: 'premise', text: synopsis(title, locale) };
}

/** Retells the episodes of a season from the first number to the last. */
function recap(
  series: Series,
  season: number,
  [first, last]: [number, number],
  locale: Locale,
): Answer {
  const episodes = (series.seasons.find(({ number }) => number === season)?.episodes ?? []).filter(
    ({ number, overview }) => overview && number >= first && number <= last,
  );
  if (!episodes.length) throw noSource();
  const lines = episodes.map(
    (episode) => `${TEXTS[locale].episode(episode)}: ${synopsis(episode, locale)}`,
  );
  return { place: `s${season}e${first}-${last}`, text: lines.join('\n\n') };
}

function atMinute({ place, text }: Answer, { locale, minute }: Question): Answer {
  return { place: `${place}@${minute}`, text: `${TEXTS[locale].moment(minute)}\n\n${text}` };
}

function aboutFilm(film: Film, question: Question): Answer {
  if (question.id === 'film_premise') return premise(film, question.locale);
  if (question.id === 'film_moment') return atMinute(premise(film, question.locale), question);
  throw notApplicable();
}

/** Speaks only of episodes that the row counts as watched. */
function aboutSeries(series: Series, row: Row, question: Question): Answer {
  const { id, locale } = question;
  if (id === 'series_premise') return premise(series, locale);
  if (!row.watched_count) throw notApplicable();

  const nextSeason = row.up_next_season ?? 0;
  const beforeNext = (row.up_next_episode ?? 0) - 1;
  const [season, episode] =
    row.last_watched_season && row.last_watched_episode
      ? [row.last_watched_season, row.last_watched_episode]
      : [nextSeason, beforeNext];
  const lastWatched =
    season > 0 && episode > 0 && (() => recap(series, season, [episode, episode], locale));

  if ((id === 'previous_episode' || id === 'this_episode') && lastWatched) return lastWatched();
  if (id === 'season_so_far' && nextSeason && beforeNext > 0) {
    return recap(series, nextSeason, [1, beforeNext], locale);
  }
  if (id === 'moment' && nextSeason) {
    return atMinute(lastWatched ? lastWatched() : premise(series, locale), question);
  }
  throw notApplicable();
}

/** Answers are shared between members; only a new one counts against the day's limit. */
export async function answerQuestion(call: AiCall) {
  const { sql, catalogue, userId, body } = call;
  const question = {
    id: String(body.questionId),
    locale: localeOf(call),
    minute: Math.min(240, Math.max(0, Math.floor(Number(body.minute)) || 0)),
  };
  const {
    rows: [row],
  } = await sql.query<Row>('select * from public.watchlist where user_id = $1 and id::text = $2', [
    userId,
    String(body.watchlistId),
  ]);
  if (!row) throw new HttpError(404, 'not_found', 'Title not found.');
  const title =
    row.media_type === 'tv' ? catalogue.series(row.tmdb_id) : catalogue.film(row.tmdb_id);
  if (!title) throw noSource();

  const { place, text } =
    title.mediaType === 'tv' ? aboutSeries(title, row, question) : aboutFilm(title, question);
  const cacheKey = [title.mediaType, title.id, question.id, place, question.locale].join(':');
  const {
    rows: [stored],
  } = await sql.query<{ answer: string }>(
    'select answer from public.ai_answers where cache_key = $1',
    [cacheKey],
  );
  if (stored) return { answer: stored.answer, cached: true, cacheKey };

  await recordUse(call, 'ask');
  await sql.query(
    'insert into public.ai_answers (cache_key, question, locale, answer) values ($1, $2, $3, $4)',
    [cacheKey, question.id, question.locale, text],
  );
  return { answer: text, cached: false, cacheKey };
}
