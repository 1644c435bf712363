import { DAY_MS } from '@/core/values/calendarDay';
import { clamp } from '@/core/values/clamp';
import { numberOf } from '@/core/values/jsonValues';
import { askAi } from '@/i18n/en/askAi';
import type { Translate } from '@/i18n/textKeys';
import type { ProgressRow } from '@/tracking/libraryRow';

export type RecapQuestionId = keyof typeof askAi.questions;
export type RecapQuestion = { id: RecapQuestionId; label: string };

const RECAP_QUESTIONS = Object.fromEntries(
  Object.entries(askAi.questions).map(([id, label]) => [id, { id, label }]),
) as Record<RecapQuestionId, RecapQuestion>;

const MOMENT_QUESTIONS = new Set(['moment', 'film_moment']);
const MAX_MOMENT_MINUTE = 240;
const RECAP_GAP_DAYS = 14;
const JUST_WATCHED_DAYS = 2;
const SEASON_RECAP_MIN_EPISODE = 3;

/** Where the member stands in a series. */
type RecapPosition = ReturnType<typeof positionFromRow>;

type Options = {
  /** The current episode or the film has a live playback session. */
  isWatching?: boolean;
  now?: number;
};

export function isRecapQuestionId(id: unknown): id is RecapQuestionId {
  return Object.keys(RECAP_QUESTIONS).some((known) => known === id);
}

/** Whether the question carries a minute. */
export function isMomentQuestion(id: string): boolean {
  return MOMENT_QUESTIONS.has(id);
}

export function normalizeMomentMinute(value: unknown): number {
  return clamp(Math.floor(numberOf(value)), 0, MAX_MOMENT_MINUTE);
}

function positionFromRow(row: ProgressRow) {
  return {
    upNextSeason: row.up_next_season ?? null,
    upNextEpisode: row.up_next_episode ?? null,
    lastWatchedSeason: row.last_watched_season ?? null,
    lastWatchedEpisode: row.last_watched_episode ?? null,
    watchedCount: row.watched_count ?? 0,
    lastProgressAt: row.last_progress_at ?? null,
  };
}

function lastWatchedEpisode(position: RecapPosition) {
  const { lastWatchedSeason: season, lastWatchedEpisode: episode } = position;
  if (season && episode) return { season, episode };
  const { upNextSeason, upNextEpisode, watchedCount } = position;
  if (!upNextSeason || !upNextEpisode || upNextEpisode < 2 || !watchedCount) return null;
  return { season: upNextSeason, episode: upNextEpisode - 1 };
}

function suggestedQuestions(
  position: RecapPosition,
  { isWatching = false, now = Date.now() }: Options = {},
): RecapQuestion[] {
  const premise = [RECAP_QUESTIONS.series_premise];
  if (position.watchedCount <= 0) return premise;
  const { upNextSeason, upNextEpisode } = position;
  const questions: RecapQuestion[] = [];
  if (isWatching && upNextSeason && upNextEpisode) questions.push(RECAP_QUESTIONS.moment);
  if (lastWatchedEpisode(position)) {
    const days = (now - Date.parse(position.lastProgressAt ?? '')) / DAY_MS;
    const isLongAgo = Number.isNaN(days) || days >= RECAP_GAP_DAYS;
    if (isWatching || isLongAgo) questions.push(RECAP_QUESTIONS.previous_episode);
    else if (days <= JUST_WATCHED_DAYS) questions.push(RECAP_QUESTIONS.this_episode);
  }
  if (upNextSeason && (upNextEpisode ?? 0) >= SEASON_RECAP_MIN_EPISODE) {
    questions.push(RECAP_QUESTIONS.season_so_far);
  }
  return questions.length ? questions : premise;
}

function suggestedFilmQuestions({ isWatching }: Options = {}): RecapQuestion[] {
  const { film_moment, film_premise } = RECAP_QUESTIONS;
  return isWatching ? [film_moment, film_premise] : [film_premise];
}

/** Never empty. */
export function questionsForRow(row: ProgressRow, options?: Options): RecapQuestion[] {
  return row.media_type === 'movie'
    ? suggestedFilmQuestions(options)
    : suggestedQuestions(positionFromRow(row), options);
}

export function localizedRecapQuestion(t: Translate, question: RecapQuestion): string {
  return t(`askAi.questions.${question.id}`);
}
