import { supabase } from '@/core/backend/supabase';
import { hasRow, writeOrConfirm } from '@/core/writing/writeOrConfirm';

import { announceQuietly } from './activity';
import { PROFILE_COLUMNS, type MemberProfile } from './groupRecords';
import {
  currentUserId,
  dataOf,
  GroupError,
  requireMemberId,
  rpcError,
  sendOrConfirm,
} from './groupRequests';
import {
  isPollOver,
  isToSettle,
  POLL_QUESTION_MAX,
  pollEndsAtFromDays,
  summarizePollResult,
  votePercent,
  type PollDetail,
  type PollRecord,
} from './pollRules';

export type NewPoll = {
  question: string;
  optionItemIds: string[];
  /** Wins over `endsInDays`. */
  endsAt?: string | null;
  endsInDays?: number;
  pollType?: string;
  allowMemberOptions?: boolean;
};

const FUNCTION_MISSING = /could not find|schema cache|PGRST202/i;

const readPolls = () =>
  supabase
    .from('group_polls')
    .select(`*, creator:profiles!group_polls_created_by_fkey(${PROFILE_COLUMNS})`);

/** The result can be a poll that this very read has ended. */
export async function getActivePoll(groupId: string): Promise<PollDetail | null> {
  const active = readPolls().match({ group_id: groupId, status: 'active' });
  const [poll] = await dataOf(active.order('created_at', { ascending: false }).limit(1));
  return poll ? toDetail(poll) : null;
}

/** The group's active poll, else the latest tie that nobody has settled. */
export async function getOpenPoll(groupId: string): Promise<PollDetail | null> {
  const open = readPolls().eq('group_id', groupId).in('status', ['active', 'tied']);
  const [poll] = await dataOf(
    open.order('status').order('created_at', { ascending: false }).limit(1),
  );
  const detail = poll ? await toDetail(poll) : null;
  return detail?.status === 'tied' && !isToSettle(detail) ? null : detail;
}

export async function getPollDetail(pollId: string): Promise<PollDetail> {
  return toDetail(await dataOf(readPolls().eq('id', pollId).single()));
}

/** No timer ends a poll: the first read after its time does. */
async function expireIfDue(poll: PollRecord): Promise<PollRecord> {
  if (poll.status !== 'active' || !isPollOver(poll, Date.now())) return poll;
  const { data } = await supabase.rpc('together_expire_poll_if_needed', { p_poll_id: poll.id });
  return data ?? poll;
}

async function toDetail({
  creator,
  ...stored
}: PollRecord & { creator: MemberProfile | null }): Promise<PollDetail> {
  const poll = await expireIfDue(stored);
  const [userId, rows, votes] = await Promise.all([
    currentUserId(),
    dataOf(
      supabase
        .from('group_poll_options')
        .select('*, item:group_items(*)')
        .eq('poll_id', poll.id)
        .order('created_at'),
    ),
    dataOf(
      supabase
        .from('group_poll_votes')
        .select(`poll_id, option_id, user_id, profile:profiles(${PROFILE_COLUMNS})`)
        .eq('poll_id', poll.id)
        .order('created_at'),
    ),
  ]);
  const options = rows.map((option) => ({
    ...option,
    percent: votePercent(option.vote_count, votes.length),
    voters: votes.flatMap((vote) => (vote.option_id === option.id && vote.profile) || []),
  }));
  return {
    ...poll,
    options,
    totalVotes: votes.length,
    votersCount: new Set(votes.map((vote) => vote.user_id)).size,
    myVote: votes.find((vote) => vote.user_id === userId) ?? null,
    creator,
    result: summarizePollResult({ ...poll, options }),
  };
}

export async function createPoll(groupId: string, input: NewPoll): Promise<PollRecord> {
  const question = input.question.trim();
  if (!question || question.length > POLL_QUESTION_MAX) {
    throw new GroupError('Question must be 1–60 characters.', 'together.rpc.invalidQuestion');
  }
  const itemIds = [...new Set(input.optionItemIds.filter(Boolean))];
  if (itemIds.length < 2) {
    throw new GroupError('Add at least two options.', 'together.rpc.needTwoOptions');
  }
  const poll = {
    group_id: groupId,
    question,
    ends_at: input.endsAt || pollEndsAtFromDays(input.endsInDays),
    poll_type: !input.pollType || input.pollType === 'multiple' ? 'single' : input.pollType,
    allow_member_options: input.allowMemberOptions !== false,
    voter_scope: 'all',
  };
  const { data, error, status } = await supabase.rpc('together_create_poll', {
    p_group_id: groupId,
    p_question: question,
    p_option_item_ids: itemIds,
    p_ends_at: poll.ends_at,
    p_poll_type: poll.poll_type,
    p_allow_member_options: poll.allow_member_options,
    p_voter_scope: poll.voter_scope,
  });
  if (!error) return data;
  if (!FUNCTION_MISSING.test(error.message)) {
    // Without a status only the response may be lost. The end time tells this poll from any other.
    const { ends_at } = poll;
    const sent = supabase
      .from('group_polls')
      .select()
      .match({ group_id: groupId, question, ends_at });
    const [arrived] = (!status && (await sent).data) || [];
    if (arrived) return arrived;
    throw rpcError(error);
  }

  // A backend without the function lets members write the rows themselves.
  const row = { ...poll, status: 'active', created_by: await requireMemberId() };
  const created = await dataOf(supabase.from('group_polls').insert(row).select().single());
  const options = itemIds.map((group_item_id) => ({ poll_id: created.id, group_item_id }));
  const { error: optionsError } = await supabase.from('group_poll_options').insert(options);
  if (optionsError) {
    // An active poll without options would block every further poll.
    await supabase.from('group_polls').delete().eq('id', created.id);
    throw rpcError(optionsError);
  }
  await announceQuietly(groupId, 'poll_created', created.id, { question: created.question });
  return created;
}

const hasPoll = (poll: Partial<PollRecord>) =>
  hasRow(supabase.from('group_polls').select('id').match(poll));

async function hasOwnVote(vote: { poll_id: string; option_id?: string }): Promise<boolean> {
  const own = { ...vote, user_id: await requireMemberId() };
  return hasRow(supabase.from('group_poll_votes').select('option_id').match(own));
}

export async function addPollOption(pollId: string, groupItemId: string): Promise<void> {
  const option = { p_poll_id: pollId, p_group_item_id: groupItemId };
  const stored = { poll_id: pollId, group_item_id: groupItemId };
  await sendOrConfirm(supabase.rpc('together_add_poll_option', option), () =>
    hasRow(supabase.from('group_poll_options').select('id').match(stored)),
  );
}

/** Replaces the user's earlier vote. */
export async function castVote(pollId: string, optionId: string): Promise<void> {
  await sendOrConfirm(
    supabase.rpc('together_cast_vote', { p_poll_id: pollId, p_option_id: optionId }),
    () => hasOwnVote({ poll_id: pollId, option_id: optionId }),
  );
}

export async function clearVote(pollId: string): Promise<void> {
  await sendOrConfirm(
    supabase.rpc('together_clear_vote', { p_poll_id: pollId }),
    async () => !(await hasOwnVote({ poll_id: pollId })),
  );
}

/** With `promoteWinner`, a single leader moves to Up Next. */
export async function closePoll(pollId: string, { promoteWinner = true } = {}): Promise<void> {
  const poll = { p_poll_id: pollId, p_promote_winner: promoteWinner };
  await sendOrConfirm(supabase.rpc('together_close_poll', poll), () =>
    hasRow(supabase.from('group_polls').select('id').eq('id', pollId).neq('status', 'active')),
  );
}

/** Returns the new poll, among the leaders of the tied one. */
export function createTiebreakerPoll(
  pollId: string,
  { endsInHours = 24 } = {},
): Promise<PollRecord> {
  const poll = { p_poll_id: pollId, p_ends_in_hours: endsInHours };
  const polls = () => supabase.from('group_polls');
  return writeOrConfirm(
    () => dataOf(supabase.rpc('together_create_tiebreaker_poll', poll)),
    async () => {
      const tied = await dataOf(polls().select('group_id, question').eq('id', pollId).single());
      // A group has one active poll at a time, and the tie-breaker asks the same question.
      return dataOf(
        polls()
          .select()
          .match({ ...tied, status: 'active' })
          .maybeSingle(),
      );
    },
  );
}

/** Reopens a poll that ended without votes. */
export async function extendPoll(pollId: string, { extraHours = 48 } = {}): Promise<void> {
  const poll = { p_poll_id: pollId, p_extra_hours: extraHours };
  await sendOrConfirm(supabase.rpc('together_extend_poll', poll), () =>
    hasPoll({ id: pollId, status: 'active' }),
  );
}

/** Settles a tie by hand. */
export async function choosePollWinner(pollId: string, optionId: string): Promise<void> {
  const option = { p_poll_id: pollId, p_option_id: optionId };
  await sendOrConfirm(supabase.rpc('together_choose_poll_winner', option), () =>
    hasPoll({ id: pollId, winner_option_id: optionId }),
  );
}
