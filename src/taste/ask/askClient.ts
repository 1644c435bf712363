import { getLocalUserId } from '@/core/account/currentUser';
import { createQueue } from '@/core/async/queue';
import { toResult } from '@/core/backend/result';
import { supabase } from '@/core/backend/supabase';
import { textOf, textOrNull } from '@/core/values/jsonValues';
import { postToAi } from '@/taste/aiRequest';

import { isRecapQuestionId, normalizeMomentMinute } from './recapQuestions';

export type AskAiAnswer =
  { answer: string; cached: boolean; cacheKey: string } | { error: string; code: string };

export type Vote = 1 | -1;

const FAILURES = {
  auth: { error: 'Not authenticated.', code: 'not_authenticated' },
  timeout: { error: 'That took too long. Try again.', code: 'failed' },
  unreachable: { error: 'Could not reach Vondrel.', code: 'failed' },
};

/** The service works out title and episode from the library row. Never rejects. */
export async function askEpisodeQuestion(
  watchlistId: string,
  questionId: string,
  locale: string,
  minute?: number,
): Promise<AskAiAnswer> {
  if (!watchlistId || !isRecapQuestionId(questionId)) {
    return { error: 'Unknown question.', code: 'unknown_question' };
  }
  const response = await postToAi('ask', {
    watchlistId,
    questionId,
    locale: locale === 'fa' ? 'fa' : 'en',
    minute: normalizeMomentMinute(minute),
  });
  if (response.failure) return FAILURES[response.failure];

  // The answer decides success, not the status.
  const { body, status } = response;
  const answer = textOrNull(body.answer);
  if (answer) return { answer, cached: Boolean(body.cached), cacheKey: textOf(body.cacheKey) };
  const code = textOf(body.code);
  if (code) return { error: textOrNull(body.error) || 'Could not answer that.', code };
  return { error: `HTTP ${status}`, code: 'failed' };
}

/** Sends votes in order, so that the backend keeps the last one. */
const enqueueVote = createQueue();

/** A second vote on the same answer replaces the first. Never rejects. */
export async function rateAiAnswer(
  cacheKey: string,
  questionId: string,
  vote: Vote,
): Promise<{ ok: true } | { error: string }> {
  if (!cacheKey || !isRecapQuestionId(questionId)) return { error: 'Unknown answer.' };
  if (vote !== 1 && vote !== -1) return { error: 'Unknown vote.' };
  const userId = await getLocalUserId();
  if (!userId) return { error: 'Not authenticated.' };
  const row = { user_id: userId, cache_key: cacheKey, question: questionId, vote };
  const result = await toResult(
    null,
    () =>
      enqueueVote(async () =>
        supabase
          .from('ai_answer_feedback')
          .upsert(row, { onConflict: 'user_id,cache_key' })
          .throwOnError(),
      ),
    'Could not record that.',
  );
  return result.success ? { ok: true } : { error: result.error };
}
