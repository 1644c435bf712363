import { byPopularity, dateOf } from './lists.ts';
import { hash, pick, pickSome } from './random.ts';
import { characterName } from './stories.ts';
import type { CastMember, CrewMember, Film, Person, Series } from './types.ts';

/** Roles assigned by hand. These people appear in nothing else. */
const ROLES: Record<string, string[]> = {
  P01: 'F01 F02 F03 F05 F08 F15 F21 F27 F163 S01 S06 S19 S30 S141'.split(' '),
  P02: ['F20', 'F30'],
  P03: 'F01 F10 F19 F30 F173 S07 S09 S17 S23 S143'.split(' '),
};

/** The films of the two directors whom the demo accounts know; the others share the rest. */
const DIRECTED: Record<string, string[]> = {
  P02: ['F15', 'F19', 'F20', 'F29', 'F171', 'F175'],
  P04: ['F02', 'F08', 'F10', 'F21', 'F27', 'F30'],
};

const CAST = 15;
const LEADS = 4;
/** Of a series' cast; the others are guests. */
const REGULARS = 8;
/** The place of the regular who leaves after the first season. */
const LEAVER = 2;

/** Gives every title a cast of 15 and a crew of four. */
export function castTitles(films: Film[], series: Series[], people: Person[]): void {
  const known = people.filter((person) => person.known);
  const actors = known.filter((p) => p.department === 'Acting' && !ROLES[p.label]);
  const crowds = crowdsOf(people);
  const byLabel = new Map(people.map((person) => [person.label, person]));

  for (const title of [...films, ...series]) {
    const year = yearOf(title);
    const given = Object.keys(ROLES)
      .filter((label) => ROLES[label]!.includes(title.label))
      .map((label) => byLabel.get(label)!);
    const leads = pickSome(
      actors.filter((person) => isOfAge(person, year)),
      LEADS - given.length,
      'leads',
      title.label,
    );
    const others = pickSome(
      crowdOf(crowds, year),
      CAST - given.length - leads.length,
      'cast',
      title.label,
    );
    title.cast = [...given, ...leads, ...others].map((person) => ({
      person,
      character: characterName(person.gender, title.label, person.id),
    }));
    if (title.genres.includes('talk')) title.cast = talkShowCast(others[0]!, known);
  }
  direct(films, known, crowds);
  direct(series, known, crowds);
}

/** The most popular people are its guests. */
function talkShowCast(host: Person, guests: Person[]): CastMember[] {
  return [
    { person: host, character: 'Self - Host' },
    ...guests.slice(0, CAST - 1).map((person) => ({ person, character: 'Self' })),
  ];
}

/** In how many episodes somebody is, and whether as a regular of the newest season. */
export function appearance(series: Series, member: CastMember) {
  const place = series.cast.indexOf(member);
  if (place >= REGULARS || member.character === 'Self') return { episodes: 1, isRegular: false };
  const seasons = series.seasons.filter(({ number }) => number > 0);
  const ofThem = place === LEAVER ? seasons.slice(0, 1) : seasons;
  return {
    episodes: ofThem.flatMap(({ episodes }) => episodes).length,
    isRegular: ofThem.length === seasons.length,
  };
}

function yearOf(title: Film | Series): number {
  return Number(dateOf(title).slice(0, 4)) || 2030;
}

function isOfAge(person: Person, year: number): boolean {
  const born = Number(person.birthday?.slice(0, 4));
  const died = person.deathday ? Number(person.deathday.slice(0, 4)) : Infinity;
  return year >= born + 17 && year <= born + 80 && year < died;
}

/** The supporting people in three parts, so that careers last some 25 years. */
function crowdsOf(people: Person[]): Person[][] {
  const supporting = people.filter((person) => !person.known);
  return [0, 1, 2].map((part) => supporting.filter((_, index) => index % 3 === part));
}

function crowdOf(crowds: Person[][], year: number): Person[] {
  return crowds[Math.min(2, Math.max(0, Math.floor((year - 1960) / 25)))]!;
}

/**
 * Directors take turns from the most popular film down, so that films next to each other in the
 * list have different ones.
 */
function direct(titles: (Film | Series)[], known: Person[], crowds: Person[][]): void {
  const inTurn = known.filter((p) => p.department === 'Directing' && !DIRECTED[p.label]);
  const writers = known.filter((person) => person.department === 'Writing');
  let turn = 0;
  for (const title of titles.toSorted(byPopularity)) {
    const year = yearOf(title);
    const crowd = crowdOf(crowds, year);
    const given = known.find((person) => DIRECTED[person.label]?.includes(title.label));
    // Films from before their time have a director of their own, as have daily series.
    const isOther = year < 1990 || title.group === 'daily';
    const director =
      given ?? (isOther ? crowd[title.id % crowd.length]! : inTurn[turn++ % inTurn.length]!);
    const writer =
      given?.label === 'P02' ? given : pick(year < 1990 ? crowd : writers, 'writer', title.label);
    title.crew = [
      { person: director, job: 'Director', department: 'Directing' },
      { person: writer, job: 'Writer', department: 'Writing' },
      ...technicians(title, year < 1990 ? [] : known, crowd),
    ];
  }
}

const TECHNICIANS = [
  { job: 'Producer', department: 'Production' },
  { job: 'Director of Photography', department: 'Camera' },
  { job: 'Original Music Composer', department: 'Sound' },
  { job: 'Editor', department: 'Editing' },
];

function technicians(title: Film | Series, known: Person[], crowd: Person[]): CrewMember[] {
  return pickSome(TECHNICIANS, 2, 'crew', title.label).map((work) => {
    const specialist = known.find((person) => person.department === work.department);
    const isTheirs = specialist && hash('specialist', title.label) % 4 === 0;
    return { person: isTheirs ? specialist : pick(crowd, work.job, title.label), ...work };
  });
}
