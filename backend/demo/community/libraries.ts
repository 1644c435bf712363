import type { LibraryStatus } from '@/core/backend/database';

import { type Busy, busyWith } from './busy.ts';
import { community } from './members.ts';
import type { Catalogue } from '../catalogue/catalogue.ts';
import { dayOf } from '../catalogue/days.ts';
import { dateOf, type AnyTitle } from '../catalogue/lists.ts';
import { between, hash, share } from '../catalogue/random.ts';

/** A title of a member with how far they are, from 0 to 1, or day by day. */
export type Tracked = { title: AnyTitle; part: number; status?: LibraryStatus; busy?: Busy };

/** The share of the titles that only the community has. */
const FROM_THE_POOL = 0.6;

/** Who has the taste closest to Mina's, and what of hers: all that she finished and liked. */
const CLOSEST = 'leo_parsa';
const COMMON = [
  ...['F01', 'F21', 'S17', 'F19', 'S18', 'F22', 'F23'],
  ...['S16', 'S28', 'S09', 'S10', 'S07', 'S08'],
];

/**
 * What each member has in the library: 25 to 45 titles, most of them from the crowd pool, some that
 * Mina has too and some at random. Titles of the pool go to those in turn who have fewest of them,
 * so that each has its viewers.
 */
export function communityLibraries(
  catalogue: Catalogue,
  minaTitles: AnyTitle[],
): Map<string, Tracked[]> {
  const pool = catalogue.crowdPool();
  const common = COMMON.map((label) => catalogue.byLabel(label));
  const shared = minaTitles.filter((title) => isOut(title, catalogue.start));
  const others = [...catalogue.films, ...catalogue.allSeries].filter(
    (title) =>
      ['older', 'running', 'digital', 'in-cinemas'].includes(title.group) &&
      isOut(title, catalogue.start) &&
      !title.mood &&
      !minaTitles.includes(title),
  );
  const holders = new Tally();
  const finishers = new Tally();

  const libraryOf = (member: string): Tracked[] => {
    const busy = busyWith(catalogue, member);
    const taken = new Set(busy.map(({ title }) => title));
    const take = (titles: AnyTitle[], count: number, order: (title: AnyTitle) => number) => {
      const free = titles.filter((title) => !taken.has(title));
      const chosen = sortBy(free, order).slice(0, Math.max(0, count));
      for (const title of chosen) taken.add(title);
      return chosen;
    };
    const chance = (title: AnyTitle) => share('choice', member, title.mediaType, title.id);
    const leastHeldFirst = (title: AnyTitle) => holders.of(title) + chance(title);
    const busyWithHers = busy.filter(({ title }) => minaTitles.includes(title)).length;
    const now = busy.map((one) => ({ title: one.title, part: one.live ? 0.9 : 1, busy: one }));

    if (member === CLOSEST) {
      const hers = take(common, common.length, () => 0).map((title) => ({ title, part: 1 }));
      const planned = take(pool, 10, leastHeldFirst).map((title) => ({ title, part: 0 }));
      return [...now, ...hers, ...planned];
    }
    const size = between(26, 45, 'library', member);
    const fromPool = Math.round(size * FROM_THE_POOL);
    const fromMina = Math.min(size - fromPool, between(6, 14, 'mina', member));
    const ofPool = take(pool, fromPool, leastHeldFirst);
    ofPool.forEach((title) => holders.count(title));
    const hers = take(shared, fromMina - busyWithHers, chance);
    const rest = take(others, size - fromPool - fromMina - (busy.length - busyWithHers), chance);
    return [
      ...now,
      ...withProgress(member, ofPool, finishers),
      ...withProgress(member, [...hers, ...rest], finishers),
    ];
  };
  return new Map(community.map((member) => [member, libraryOf(member)]));
}

function isOut(title: AnyTitle, start: Date): boolean {
  const date = dateOf(title);
  return date !== '' && dayOf(new Date(date)) < dayOf(start) - 3;
}

/** Half of the titles are finished, a fifth nearly so, the others planned, begun or given up. */
function withProgress(member: string, titles: AnyTitle[], finishers: Tally): Tracked[] {
  const chance = (title: AnyTitle) => share('progress', member, title.mediaType, title.id);
  const mixed = sortBy(titles, chance);
  const nearly = mixed
    .filter(({ mediaType }) => mediaType === 'tv')
    .slice(0, Math.round(mixed.length / 5));
  const others = sortBy(
    mixed.filter((title) => !nearly.includes(title)),
    (title) => finishers.of(title) + chance(title),
  );
  const finished = others.splice(0, Math.round(mixed.length / 2));
  finished.forEach((title) => finishers.count(title));
  return [
    ...finished.map((title) => ({ title, part: 1 })),
    ...nearly.map((title) => ({ title, part: 0.72 + share('part', member, title.id) / 5 })),
    ...others.map((title, index): Tracked => {
      if (title.mediaType === 'movie' || index % 2) return { title, part: 0 };
      const status = hash('status', member, title.id) % 2 ? 'dropped' : 'on_hold';
      return { title, part: 0.1 + share('part', member, title.id) / 4, status };
    }),
  ];
}

class Tally {
  private readonly counts = new Map<AnyTitle, number>();

  of(title: AnyTitle): number {
    return this.counts.get(title) ?? 0;
  }

  count(title: AnyTitle): void {
    this.counts.set(title, this.of(title) + 1);
  }
}

function sortBy<T>(list: T[], order: (entry: T) => number): T[] {
  return list
    .map((entry) => ({ entry, place: order(entry) }))
    .sort((one, other) => one.place - other.place)
    .map(({ entry }) => entry);
}
