import { dayInYear, isoDay, type Day } from './days.ts';
import { hash, pick, share } from './random.ts';
import { tenths } from './ratings.ts';
import { departments, firstNames, lastNames, peopleRows } from './tables/people.ts';
import type { Person } from './types.ts';

const FIRST_ID = 7_000_000;
const SUPPORTING = 360;

/** The 70 known people, and those who fill up the casts. */
export function makePeople(today: Day): Person[] {
  return [...peopleRows.map((_, index) => knownPerson(index + 1, today)), ...supportingPeople()];
}

function knownPerson(number: number, today: Day): Person {
  const [name, gender, born, placeOfBirth, originalName = name] = peopleRows[number - 1]!;
  const department =
    Object.keys(departments).find((key) => departments[key]!.includes(number)) ?? 'Acting';
  const id = FIRST_ID + number;
  const he = gender === 'w' ? 'She' : 'He';
  return {
    id,
    label: `P${String(number).padStart(2, '0')}`,
    name,
    originalName,
    gender: gender === 'w' ? 1 : 2,
    department,
    // Decreases with the number, so the first page has the people whom the demo data names.
    popularity: tenths(95 - number * 1.1 + share('popularity', id) * 12),
    profilePath: number === 5 ? null : facePath(id, 1),
    biography:
      BIOGRAPHIES[number] ?? `${name} comes from ${placeOfBirth}. ${he} ${pick(LIVES, id)}`,
    birthday: born ? isoDay(dayInYear(born, 1, 1) + (hash('birthday', id) % 365)) : null,
    deathday: number === 6 ? isoDay(today - 900) : null,
    placeOfBirth,
    homepage: number === 2 ? 'https://example.com/tobias-renn' : null,
    imdbId: `nm9${id}`,
    known: true,
  };
}

const BIOGRAPHIES: Record<number, string> = {
  2:
    'Tobias Renn grew up above a cinema in Graz, where he learned to thread a projector before he ' +
    'could ride a bicycle. He wrote for the stage, then directed "The Glassmaker", which he had ' +
    'carried in a notebook for eleven years.\n\nHe still acts in small parts, mostly when somebody ' +
    'else is late, and lives with two dogs and a great many unfinished scripts.',
  6:
    'August Brandvold was on the stage of the old theatre in Bergen for forty years before a film ' +
    'crew asked him for directions and stayed. He played captains, judges and one unforgettable baker.',
};

const LIVES = [
  'began on small stages and has hardly had a free summer since.',
  'studied music first and still writes between two jobs.',
  'is known for quiet work that stays with people for a long time.',
  'came to film by accident and stayed on purpose.',
  'has worked in four languages and jokes in a fifth.',
  'keeps a workshop by the sea and answers letters by hand.',
];

function supportingPeople(): Person[] {
  return Array.from({ length: SUPPORTING }, (_, index) => {
    const id = FIRST_ID + 101 + index;
    const gender = index % 2 === 0 ? 'w' : 'm';
    const first = firstNames[gender][(index >> 1) % 20]!;
    const last = lastNames[(index * 5 + Math.floor(index / 32)) % lastNames.length]!;
    const name = `${first} ${last}`;
    return {
      id,
      label: `P${101 + index}`,
      name,
      originalName: name,
      gender: gender === 'w' ? 1 : 2,
      department: 'Acting',
      popularity: tenths(0.5 + share('popularity', id) * 8),
      // Some people have no picture.
      profilePath: hash('face', id) % 6 === 0 ? null : facePath(id, 1),
      biography: '',
      birthday: null,
      deathday: null,
      placeOfBirth: null,
      homepage: null,
      imdbId: null,
      known: false,
    };
  });
}

export function facePath(id: number, number: number): string {
  return `/f-${id}-${number}.jpg`;
}
