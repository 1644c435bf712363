import { type Busy, busyWith } from './busy.ts';
import { community, joinedDaysAgo } from '../accounts/members.ts';
import type { Catalogue } from '../catalogue/catalogue.ts';
import { dayOf, isoDay } from '../catalogue/days.ts';
import { dateOf, type AnyTitle } from '../catalogue/lists.ts';
import { between, hash, share } from '../catalogue/random.ts';
import { regularEpisodes } from '../library/progress.ts';
import { type Entry, filmEntry, seriesEntry } from '../library/viewing.ts';
import { daysAgo } from '../moments.ts';

/** A title of a member with how far they are, from 0 to 1, or day by day. */
export type Tracked = { title: AnyTitle; part: number; status?: string; busy?: Busy };

/** The share of the titles that only the community has. */
const FROM_THE_POOL = 0.6;
const LOGGED_DAYS = 90;

/**
 * What each member has in the library: 25 to 45 titles, most of them from the crowd pool, some that
 * Mina has too and some at random. Titles of the pool are handed out in turn, so that each has its
 * viewers.
 */
export function communityLibraries(
  catalogue: Catalogue,
  minaTitles: AnyTitle[],
): Map<string, Tracked[]> {
  const pool = catalogue.crowdPool();
  const held = new Map<AnyTitle, number>(pool.map((title) => [title, 0]));
  const today = dayOf(catalogue.start);
  const isOut = (title: AnyTitle) => {
    const date = dateOf(title);
    return date !== '' && dayOf(new Date(date)) < today - 3;
  };
  const shared = minaTitles.filter(isOut);
  const others = [...catalogue.films, ...catalogue.allSeries].filter(
    (title) =>
      ['older', 'running', 'digital', 'in-cinemas'].includes(title.group) &&
      isOut(title) &&
      !title.mood &&
      !minaTitles.includes(title),
  );

  return new Map(
    community.map((member) => {
      const busy = busyWith(catalogue, member);
      const isClosest = member === 'leo_parsa';
      const size = isClosest ? 25 : between(26, 45, 'library', member);
      const fromPool = Math.round(size * FROM_THE_POOL);
      const fromMina = isClosest ? 10 : Math.min(size - fromPool, between(6, 14, 'mina', member));

      const taken = new Set(busy.map(({ title }) => title));
      const busyWithHers = busy.filter(({ title }) => minaTitles.includes(title)).length;
      const take = (titles: AnyTitle[], count: number, order: (title: AnyTitle) => number) => {
        const free = titles.filter((title) => !taken.has(title));
        const chosen = sortBy(free, order).slice(0, Math.max(0, count));
        for (const title of chosen) taken.add(title);
        return chosen;
      };
      const chance = (title: AnyTitle) => share('choice', member, title.mediaType, title.id);
      const ofPool = take(pool, fromPool, (title) => held.get(title)! + chance(title));
      for (const title of ofPool) held.set(title, held.get(title)! + 1);
      const hers = take(shared, fromMina - busyWithHers, (title) =>
        isClosest ? minaTitles.indexOf(title) : chance(title),
      );
      const rest = take(others, size - fromPool - fromMina - (busy.length - busyWithHers), chance);
      return [
        member,
        [
          ...busy.map((one) => ({ title: one.title, part: one.live ? 0.9 : 1, busy: one })),
          ...withProgress(member, [...ofPool, ...hers, ...rest]),
        ],
      ];
    }),
  );
}

/** Half of the titles are finished, a fifth nearly so, the others planned, begun or given up. */
function withProgress(member: string, titles: AnyTitle[]): Tracked[] {
  const mixed = sortBy(titles, (title) => share('progress', member, title.mediaType, title.id));
  return mixed.map((title, index) => {
    const place = (index + 0.5) / mixed.length;
    if (place < 0.5) return { title, part: 1 };
    const isFilm = title.mediaType === 'movie';
    if (place < 0.72)
      return { title, part: isFilm ? 1 : 0.72 + share('part', member, title.id) / 5 };
    if (place < 0.84 || isFilm) return { title, part: 0 };
    const status = hash('status', member, title.id) % 2 ? 'dropped' : 'on_hold';
    return { title, part: 0.1 + share('part', member, title.id) / 4, status };
  });
}

/** The library row with the watches of the last 90 days. */
export function trackedEntry(member: string, tracked: Tracked, start: Date): Entry {
  const { title } = tracked;
  const plan = tracked.busy ?? planOf(member, tracked, start);
  const joined = Math.max(1, joinedDaysAgo(member));
  const first = plan.runs?.[0]?.[1] ?? plan.seen?.[0] ?? between(3, 120, 'added', member, title.id);
  const added = Math.min(joined, first + 4);
  const columns = tracked.status ? { status: tracked.status } : {};
  const { row, log } =
    title.mediaType === 'movie'
      ? filmEntry(member, { film: title, seen: plan.seen, added, columns }, start)
      : seriesEntry(member, { series: title, runs: plan.runs, added, columns }, start);
  const since = daysAgo(start, LOGGED_DAYS);
  return { row, log: log.filter(({ watched_at: at }) => at && at > since) };
}

function planOf(
  member: string,
  { title, part }: Tracked,
  start: Date,
): Pick<Busy, 'runs' | 'seen'> {
  if (!part) return {};
  // Two of five were last touched within the days of the log.
  const isRecent = hash('recent', member, title.id) % 5 < 2;
  const [latest, earliest] = isRecent ? [1, LOGGED_DAYS - 15] : [LOGGED_DAYS, 400];
  const last = between(latest, earliest, 'last', member, title.id);
  if (title.mediaType === 'movie') return { seen: [last] };
  const yesterday = isoDay(dayOf(start) - 1);
  const out = regularEpisodes(title).filter(({ airDate }) => airDate < yesterday).length;
  const count = Math.max(1, Math.floor(out * part));
  return { runs: [[count, last + Math.ceil(count * 0.8), last]] };
}

function sortBy<T>(list: T[], order: (entry: T) => number): T[] {
  return list
    .map((entry) => ({ entry, place: order(entry) }))
    .sort((one, other) => one.place - other.place)
    .map(({ entry }) => entry);
}
