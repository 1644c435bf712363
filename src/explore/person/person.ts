import { getPersonDetails, type TmdbPerson } from '@/catalog/tmdbPeople';
import { localMidnight } from '@/core/values/calendarDay';
import { dateText } from '@/core/values/dateText';

import {
  cleanDate,
  creditCounts,
  deriveHeroBackdrop,
  normalizeCredits,
  professionLabel,
  splitCredits,
} from './credits';

/** No screen uses this. @public */
export type PersonRecord = NonNullable<ReturnType<typeof normalizePerson>>;
export type PersonPage = Awaited<ReturnType<typeof fetchPerson>>;

const MAX_AGE = 129;

function normalizePerson(raw: TmdbPerson | null) {
  if (!raw) return null;
  return {
    id: raw.id,
    name: raw.name ?? '',
    biography: raw.biography?.trim() ?? '',
    birthday: cleanDate(raw.birthday),
    deathday: cleanDate(raw.deathday),
    placeOfBirth: raw.place_of_birth || null,
    profilePath: raw.profile_path || null,
    knownForDepartment: raw.known_for_department || null,
    homepage: raw.homepage || null,
    imdbId: raw.external_ids?.imdb_id || raw.imdb_id || null,
    profileImages: (raw.images?.profiles ?? []).map((image) => image.file_path).filter(Boolean),
  };
}

/** Everything that the person page shows. Throws the catalogue's errors. */
export async function fetchPerson(personId: number) {
  const raw = await getPersonDetails(personId);
  const person = normalizePerson(raw);
  const credits = normalizeCredits(raw);
  return {
    person,
    credits,
    ...splitCredits(credits),
    counts: creditCounts(credits),
    heroBackdropPath: deriveHeroBackdrop(credits),
    profession: professionLabel(credits, person?.knownForDepartment),
  };
}

function ageFrom(birthday: string | null, deathday?: string | null, now = new Date()) {
  if (!birthday) return null;
  const birth = localMidnight(birthday);
  const end = deathday ? localMidnight(deathday) : now;
  const isBeforeBirthday =
    (end.getMonth() - birth.getMonth() || end.getDate() - birth.getDate()) < 0;
  const years = end.getFullYear() - birth.getFullYear() - Number(isBeforeBirthday);
  return years >= 0 && years <= MAX_AGE ? years : null;
}

function longDate(day: string | null | undefined): string | null {
  const date = localMidnight(day ?? '');
  if (!day || Number.isNaN(date.getTime())) return null;
  return dateText(date, { month: 'long', day: 'numeric', year: 'numeric' }, 'en-US');
}

/** "June 15, 1950 – June 14, 2020 (69)", in every language. */
export function lifespanLabel(birthday: string | null, deathday?: string | null, now?: Date) {
  const born = longDate(birthday);
  if (!born) return null;
  const dates = [born, longDate(deathday)].filter(Boolean).join(' – ');
  const age = ageFrom(birthday, deathday, now);
  return age === null ? dates : `${dates} (${age})`;
}
