import type { Row } from '@/core/backend/database';
import { DAY_MS } from '@/core/values/calendarDay';

import type { GroupItem, MemberProfile } from './groupRecords';

export type PollRecord = Row<'group_polls'>;

type PollVote = Pick<Row<'group_poll_votes'>, 'poll_id' | 'option_id' | 'user_id'>;

export type PollOption = Row<'group_poll_options'> & {
  item: GroupItem | null;
  percent: number;
  voters: MemberProfile[];
};

export type PollResult = { tie: boolean; winner: PollOption | null; leaders: PollOption[] };

export type PollDetail = PollRecord & {
  /** In creation order. */
  options: PollOption[];
  totalVotes: number;
  votersCount: number;
  myVote: PollVote | null;
  creator: MemberProfile | null;
  result: PollResult;
};

export const POLL_END_DAY_OPTIONS = [1, 2, 3, 7] as const;
export const POLL_QUESTION_MAX = 60;

export function pollEndsAtFromDays(days?: number | null, now = new Date()): string {
  return new Date(now.getTime() + Math.max(1, Math.floor(days || 2)) * DAY_MS).toISOString();
}

/** Whether the time to vote has run out. The poll stays "active" until it is next read. */
export const isPollOver = ({ ends_at }: Pick<PollRecord, 'ends_at'>, now: number) =>
  Date.parse(ends_at ?? '') <= now;

/** Capped, because an ended poll goes on counting the votes of members who have deleted their account. */
export function votePercent(count: number, total: number): number {
  return total ? Math.min(100, Math.round((count * 100) / total)) : 0;
}

/** A tie ends once a manager has chosen the winner. */
export function summarizePollResult({
  options,
  winner_option_id,
}: Pick<PollDetail, 'options' | 'winner_option_id'>): PollResult {
  const chosen = options.find(({ id }) => id === winner_option_id);
  if (chosen) return { tie: false, winner: chosen, leaders: [chosen] };
  const top = Math.max(0, ...options.map((option) => option.vote_count));
  const leaders = top ? options.filter((option) => option.vote_count === top) : [];
  const tie = leaders.length > 1;
  return { tie, winner: tie ? null : (leaders[0] ?? null), leaders };
}

/**
 * Whether a tie still waits for a decision. It doesn't once a manager has moved one of its titles on by hand,
 * or when those titles have left the group.
 */
export function isToSettle({ result, closed_at }: PollDetail): boolean {
  const isMoved = ({ item }: PollOption) =>
    item?.status !== 'suggested' &&
    Date.parse(item?.updated_at ?? '') > Date.parse(closed_at ?? '');
  return result.leaders.length > 0 && !result.leaders.some(isMoved);
}

/** Recomputes the total, the percents and the result from the options' counts. */
function withPollPercents(detail: PollDetail): PollDetail {
  const totalVotes = detail.options.reduce((sum, option) => sum + option.vote_count, 0);
  const options = detail.options.map((option) => ({
    ...option,
    percent: votePercent(option.vote_count, totalVotes),
  }));
  return { ...detail, options, totalVotes, result: summarizePollResult({ ...detail, options }) };
}

export function applyOptimisticPollClearVote(detail: PollDetail, userId: string): PollDetail {
  const { myVote } = detail;
  if (!myVote) return detail;
  const options = detail.options.map((option) =>
    option.id === myVote.option_id
      ? {
          ...option,
          vote_count: Math.max(0, option.vote_count - 1),
          voters: option.voters.filter((voter) => voter.id !== userId),
        }
      : option,
  );
  return withPollPercents({ ...detail, options, myVote: null });
}

export function applyOptimisticPollVote(
  detail: PollDetail,
  optionId: string,
  userId: string,
  profile: MemberProfile | null = null,
): PollDetail {
  if (detail.myVote?.option_id === optionId) return detail;
  const voter = profile ?? { id: userId, username: null, display_name: null, avatar_url: null };
  const options = applyOptimisticPollClearVote(detail, userId).options.map((option) =>
    option.id === optionId
      ? {
          ...option,
          vote_count: option.vote_count + 1,
          voters: [...option.voters.filter(({ id }) => id !== userId), voter],
        }
      : option,
  );
  const myVote = { poll_id: detail.id, option_id: optionId, user_id: userId };
  return withPollPercents({ ...detail, options, myVote });
}

export function applyOptimisticPollClose(detail: PollDetail, now = new Date()): PollDetail {
  return withPollPercents({ ...detail, status: 'closed', closed_at: now.toISOString() });
}
