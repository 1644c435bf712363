/*
 * Turns the group plans into database rows for groups, members, titles, progress, polls, watch
 * nights, feedback and invites. Each plan yields member and title rows, while the poll, the watch
 * night, the feedback and the invites belong to two named plans. Most builders also write entries
 * for the group's log, using the same times as the rows they describe. The parts are merged first
 * and the log is sorted once at the end, across all builders.
 */
import type { NewRow } from '@/core/backend/database';

import {
  ATTIC_CINEMA,
  FRIDAY_FILM_TABLE,
  GROUP_PLANS,
  type GroupPlan,
  type PlannedTitle,
} from './plans.ts';
import type { Catalogue } from '../catalogue/catalogue.ts';
import { dayOf, isoDay } from '../catalogue/days.ts';
import { joinedDaysAgo } from '../community/members.ts';
import { memberId, uuid } from '../ids.ts';
import { daysAgo, minutesAgo } from '../moments.ts';
import { feedback } from '../opinions/opinions.ts';
import { mergeRows, type Rows } from '../rows.ts';

/**
 * The time is required here, although a plain insert may omit it, because the log is sorted by it.
 */
type Entry = NewRow<'group_activity'> & { created_at: string };

const groupId = (plan: GroupPlan) => uuid('group', plan.name);
/**
 * Derived from the plan's name and the title's label, so the poll, the watch night and the
 * feedback can point to an item without being handed its row. The label must be one of that plan's
 * titles, or the id matches no item.
 */
const itemId = (plan: GroupPlan, label: string) => uuid('group item', plan.name, label);

export function groupRows(catalogue: Catalogue): Rows {
  const rows = mergeRows([
    ...GROUP_PLANS.flatMap((plan) => [memberRows(catalogue, plan), titleRows(catalogue, plan)]),
    pollRows(catalogue),
    watchNightRows(catalogue),
    feedbackRows(catalogue),
    inviteRows(catalogue.start),
  ]);
  // A trigger moves an entry that is inserted out of order to the end of its group's log.
  rows.group_activity?.sort((one, other) => one.created_at!.localeCompare(other.created_at!));
  return rows;
}

/**
 * The id comes from the group, type, member and time, not from the entity. Two entries that share
 * all four would get the same id, so one member should not add two titles to a group on the same
 * day.
 */
function logEntry(
  plan: GroupPlan,
  type: string,
  member: string,
  at: string,
  entityId: string | null = null,
  metadata: Entry['metadata'] = {},
): Entry {
  return {
    id: uuid('group activity', plan.name, type, member, at),
    group_id: groupId(plan),
    user_id: memberId(member),
    activity_type: type,
    entity_id: entityId,
    metadata,
    created_at: at,
  };
}

/** A card shows the first four members; the rest join late, so that every card gets its four. */
function joinDay({ age, settings }: GroupPlan, member: string, place: number): number {
  // With an age of 90, the places 0 to 3 join 90, 89, 88 and 87 days ago. An archived group takes
  // all its members this way, so nobody joins it late.
  if (place < 4 || settings?.is_archived) return Math.max(1, age - place);
  // Place 8 gives 22 days and place 20 gives 12, the lowest value. Nobody joins before their own
  // account exists; where that age is 0, the age of the group is the limit.
  return Math.min(joinedDaysAgo(member) || age, Math.max(12, 30 - place));
}

function memberRows(catalogue: Catalogue, plan: GroupPlan): Rows {
  const { start } = catalogue;
  // The cover comes from the current title, else the first completed one, else the first pick. A
  // plan without any of these, such as Fresh Popcorn, gets null images.
  const shown = plan.current ?? plan.completed?.[0] ?? plan.picks?.[0];
  const cover = shown && catalogue.byLabel(shown[0]);
  const createdAt = daysAgo(start, plan.age);
  // The pending member goes last, so the owner keeps place 0, on which the role and the
  // 'group_created' entry depend.
  const members = [...plan.members, ...(plan.pending ? [plan.pending] : [])].map(
    (member, place) => {
      const isPending = member === plan.pending;
      const at = daysAgo(start, isPending ? 1 : joinDay(plan, member, place), place);
      // The pending case is tested first, because that member has a place above 0 and would
      // otherwise be logged as joined.
      const type = isPending ? 'join_requested' : place ? 'member_joined' : 'group_created';
      const row = {
        id: uuid('group member', plan.name, member),
        group_id: groupId(plan),
        user_id: memberId(member),
        role: place ? 'member' : 'owner',
        status: isPending ? 'pending' : 'active',
        joined_at: at,
      };
      return { row, entry: logEntry(plan, type, member, at) };
    },
  );
  return {
    groups: [
      {
        id: groupId(plan),
        name: plan.name,
        owner_id: memberId(plan.members[0]!),
        avatar_url: cover?.posterPath ?? null,
        backdrop_path: cover?.backdropPath ?? null,
        created_at: createdAt,
        updated_at: createdAt,
        ...plan.settings,
      },
    ],
    group_members: members.map(({ row }) => row),
    group_activity: members.map(({ entry }) => entry),
  };
}

function titleRows(catalogue: Catalogue, plan: GroupPlan): Rows {
  const { start } = catalogue;
  const log: Entry[] = [];
  // Returns the item rows and, as a side effect, adds their entries to the log.
  const items = (status: string, titles: PlannedTitle[] = []) =>
    titles.map(([label, member, days]) => {
      const {
        id: tmdb_id,
        mediaType: media_type,
        name: title,
        posterPath,
      } = catalogue.byLabel(label);
      const id = itemId(plan, label);
      const addedAt = daysAgo(start, days, 60);
      // Watching starts one day after the title was added: added 9 days ago means started 8 days
      // ago. Progress in a plan therefore needs a smaller number of days than that.
      const startedAt = status === 'currently_watching' ? daysAgo(start, days - 1, 60) : null;
      // Completed titles get a row but no entry in the log.
      if (status !== 'completed') {
        log.push(logEntry(plan, 'item_added', member, addedAt, id, { tmdb_id, media_type, title }));
      }
      // The owner is logged as the one who starts the title, whoever added it.
      if (startedAt) {
        log.push(logEntry(plan, 'now_watching', plan.members[0]!, startedAt, id, { title }));
      }
      return {
        ...{ id, group_id: groupId(plan), tmdb_id, media_type, title, status },
        poster_path: posterPath,
        added_by: memberId(member),
        watch_cycle_started_at: startedAt,
        created_at: addedAt,
        updated_at: startedAt ?? addedAt,
      };
    });

  const progress = (plan.progress ?? []).map(
    ({ member, days, episode, watched = false }, place) => {
      // A plan with progress must have a current title; without progress this line is never
      // reached.
      const id = itemId(plan, plan.current![0]);
      const at = daysAgo(start, days, 90 + place);
      // Films have no episode, so both numbers are null. For a series, episode 3 becomes season 1,
      // episode 3, and the same pair goes into the row and the log.
      const position = { season_number: episode ? 1 : null, episode_number: episode ?? null };
      log.push(logEntry(plan, 'progress_watched', member, at, id, position));
      return {
        group_id: groupId(plan),
        group_item_id: id,
        user_id: memberId(member),
        watched,
        watched_at: watched ? at : null,
        ...position,
        updated_at: at,
      };
    },
  );
  return {
    group_items: [
      ...items('currently_watching', plan.current && [plan.current]),
      ...items('candidate', plan.upNext),
      ...items('suggested', plan.picks),
      ...items('completed', plan.completed),
    ],
    group_item_progress: progress,
    group_activity: log,
  };
}

function pollRows({ start }: Catalogue): Rows {
  const plan = FRIDAY_FILM_TABLE;
  const id = uuid('group poll', plan.name);
  const question = 'What do we watch next Friday?';
  // Negative hours lie in the future: the poll opened 18 hours before the start and ends 30 hours
  // after it, so it is still open when the data is made.
  const hoursAgo = (hours: number) => minutesAgo(start, hours * 60);
  const createdAt = hoursAgo(18);
  const optionId = (label: string) => uuid('poll option', label);
  // One vote for each member, in the order of voting: 17, 14, 11 and 8 hours ago. The rows and the
  // log both work out the time from the place, so the two formulas must stay equal.
  const votes = Object.entries({ nadia_w: 'F10', omid_film: 'F27', bjorn_h: 'F10', yara_n: 'F15' });
  return {
    group_polls: [
      {
        id,
        group_id: groupId(plan),
        question,
        created_by: memberId('nadia_w'),
        created_at: createdAt,
        ends_at: hoursAgo(-30),
      },
    ],
    group_poll_options: ['F27', 'F10', 'F15', 'F11', 'F34'].map((label) => ({
      id: optionId(label),
      poll_id: id,
      group_item_id: itemId(plan, label),
      created_at: createdAt,
    })),
    group_poll_votes: votes.map(([member, label], place) => ({
      poll_id: id,
      option_id: optionId(label),
      user_id: memberId(member),
      created_at: hoursAgo(17 - place * 3),
    })),
    group_activity: [
      logEntry(plan, 'poll_created', 'nadia_w', createdAt, id, { question }),
      ...votes.map(([member], place) =>
        logEntry(plan, 'poll_voted', member, hoursAgo(17 - place * 3), id),
      ),
    ],
  };
}

function watchNightRows(catalogue: Catalogue): Rows {
  const { start } = catalogue;
  const plan = FRIDAY_FILM_TABLE;
  const id = uuid('watch night', plan.name);
  const title = catalogue.byLabel('F30').name;
  const createdAt = daysAgo(start, 2);
  // The answers follow one another at steps of 15 in the last argument, and each time is kept so
  // that the row and its log entry share it.
  const answers = Object.entries({
    leo_parsa: 'in',
    friend: 'in',
    luca_serra: 'maybe',
    bjorn_h: 'out',
  }).map(([member, status], place) => ({ member, status, at: daysAgo(start, 2, 10 + place * 15) }));
  // The night is set for the day after the start at 20:00 with an offset of +03:30, which is 16:30
  // UTC, so it is still to come in fresh data.
  return {
    group_watch_nights: [
      {
        id,
        group_id: groupId(plan),
        group_item_id: itemId(plan, 'F30'),
        title,
        scheduled_at: `${isoDay(dayOf(start) + 1)}T20:00:00+03:30`,
        created_by: memberId('leo_parsa'),
        created_at: createdAt,
        updated_at: createdAt,
      },
    ],
    group_watch_night_rsvps: answers.map(({ member, status, at }) => ({
      watch_night_id: id,
      user_id: memberId(member),
      status,
      created_at: at,
    })),
    group_activity: [
      logEntry(plan, 'watch_night_created', 'leo_parsa', createdAt, id, { item_title: title }),
      ...answers.map(({ member, status, at }) =>
        logEntry(plan, 'watch_night_rsvp', member, at, id, { status }),
      ),
    ],
  };
}

/**
 * Members and days match the progress of the Friday Film Table on F30, so each opinion comes from
 * somebody who has watched the film. Change both together.
 */
const OPINIONS = [
  {
    member: 'nadia_w',
    days: 4,
    rating: 8,
    emotions: ['intense'],
    thought: 'Ninety minutes in one carriage, and never dull.',
  },
  {
    member: 'omid_film',
    days: 3,
    rating: 9,
    emotions: ['unexpected', 'brilliant'],
    thought: 'The conductor was the ninth passenger all along!',
    hasSpoilers: true,
  },
  { member: 'carmen_sol', days: 2, rating: 7, emotions: ['loved_it'] },
];

function feedbackRows(catalogue: Catalogue): Rows {
  const { start } = catalogue;
  const plan = FRIDAY_FILM_TABLE;
  const title = catalogue.byLabel('F30');
  // The spoiler flag is taken out before the call and set on the finished row, with false where an
  // opinion does not give it.
  return {
    episode_activity: OPINIONS.map(({ hasSpoilers = false, ...opinion }) => ({
      ...feedback(start, { ...opinion, title }),
      contains_spoilers: hasSpoilers,
    })),
    group_activity: OPINIONS.map(({ member, days, rating }) =>
      logEntry(plan, 'item_feedback', member, daysAgo(start, days, 120), itemId(plan, 'F30'), {
        rating,
        item_title: title.name,
      }),
    ),
  };
}

function inviteRows(start: Date): Rows {
  // The limits are spread last, so they override the defaults. The three invites below show an
  // open one, one that expired 290 days ago and one with both of its uses spent.
  const invite = (code: string, limits: Partial<NewRow<'group_invites'>> = {}) => ({
    id: uuid('group invite', code),
    group_id: groupId(ATTIC_CINEMA),
    invite_code: code,
    created_by: memberId('friend'),
    created_at: daysAgo(start, ATTIC_CINEMA.age, 5),
    ...limits,
  });
  return {
    group_invites: [
      invite('attic777'),
      invite('lastyear', { expires_at: daysAgo(start, 290) }),
      invite('fullup22', { max_uses: 2, use_count: 2 }),
    ],
  };
}
