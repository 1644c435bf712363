/*
 * Builds one member's library row and recent watch log for a single title. A plan of watches comes
 * with the tracked title when it has one, and is otherwise worked out from the member, the title
 * and the part watched. The film or series builder turns that plan into a row and a full log, and
 * the log is then cut to its last days.
 */
import type { Busy } from './busy.ts';
import type { Tracked } from './libraries.ts';
import { joinedDaysAgo } from './members.ts';
import { dayOf, isoDay } from '../catalogue/days.ts';
import { dateOf } from '../catalogue/lists.ts';
import { between, hash } from '../catalogue/random.ts';
import { regularEpisodes } from '../catalogue/schedule.ts';
import { type Entry, filmEntry, seriesEntry } from '../library/viewing.ts';
import { daysAgo } from '../moments.ts';

const LOGGED_DAYS = 90;
const LONGEST_AGO = 400;

/** The library row with the watches of the last 90 days. */
export function trackedEntry(member: string, tracked: Tracked, start: Date): Entry {
  const { title } = tracked;
  const plan = tracked.busy ?? planOf(member, tracked, start);
  const joined = Math.max(1, joinedDaysAgo(member));
  const first = plan.runs?.[0]?.[1] ?? plan.seen?.[0] ?? between(3, 120, 'added', member, title.id);
  // Added four days before the first watch, but no earlier than the member joined: a first watch
  // 30 days ago gives 34, or 20 for a member of 20 days.
  const added = Math.min(joined, first + 4);
  const columns = tracked.status ? { status: tracked.status } : {};
  const { row, log } =
    title.mediaType === 'movie'
      ? filmEntry(member, { film: title, seen: plan.seen, added, columns }, start)
      : seriesEntry(member, { series: title, runs: plan.runs, added, columns }, start);
  const since = daysAgo(start, LOGGED_DAYS);
  return { row, log: log.filter(({ watched_at: at }) => at && at > since) };
}

type Plan = Pick<Busy, 'runs' | 'seen'>;

function planOf(member: string, { title, part }: Tracked, start: Date): Plan {
  if (!part) return {};
  const outFor = dayOf(start) - dayOf(new Date(dateOf(title))) - 1;
  // Two of five were last touched within the days of the log.
  const isRecent = hash('recent', member, title.id) % 5 < 2;
  const [latest, earliest] = isRecent ? [1, LOGGED_DAYS - 15] : [LOGGED_DAYS, LONGEST_AGO];
  const last = Math.min(outFor, between(latest, earliest, 'last', member, title.id));
  if (title.mediaType === 'movie') return { seen: [last] };
  const yesterday = isoDay(dayOf(start) - 1);
  const out = regularEpisodes(title).filter(({ airDate }) => airDate < yesterday).length;
  // With 10 episodes out and a part of 0.25 this is 2. If the last watch was 5 days ago, the run
  // becomes [2, 7, 5], since 2 * 0.8 rounds up to 2 days.
  const count = Math.max(1, Math.floor(out * part));
  return { runs: [[count, last + Math.ceil(count * 0.8), last]] };
}
