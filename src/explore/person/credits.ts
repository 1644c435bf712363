import { titleKey } from '@/catalog/titleKey';
import { isAsOneself, type TmdbPerson, type TmdbPersonCredit } from '@/catalog/tmdbPeople';
import type { MediaType } from '@/core/backend/database';
import { utcDate, yearOf } from '@/core/values/calendarDay';
import { numberOf } from '@/core/values/jsonValues';

// Role and profession labels are the same in every language.

export type CreditRole = { kind: 'cast' | 'crew'; label: string; episodeCount: number | null };

/** One title of a person, with every role in it. */
export type PersonCredit = {
  key: string;
  mediaType: MediaType;
  tmdbId: number;
  title: string;
  releaseDate: string | null;
  year: number | null;
  posterPath: string | null;
  backdropPath: string | null;
  episodeCount: number | null;
  roles: CreditRole[];
  popularity: number;
  voteAverage: number | null;
  voteCount: number;
};

export type CreditCounts = { total: number; movies: number; tv: number };

const DEPARTMENT_LABELS = new Map([
  ['Acting', 'Actor'],
  ['Directing', 'Director'],
  ['Writing', 'Writer'],
  ['Production', 'Producer'],
  ['Camera', 'Cinematographer'],
  ['Editing', 'Editor'],
  ['Sound', 'Sound'],
  ['Art', 'Art Department'],
  ['Costume & Make-Up', 'Costume & Make-Up'],
  ['Visual Effects', 'Visual Effects'],
  ['Lighting', 'Lighting'],
  ['Crew', 'Crew'],
]);

/** The first match wins: a "Music Editor" edits. */
const JOB_DEPARTMENT_RULES: [RegExp, string][] = [
  [/producer|production/i, 'Production'],
  [/cinematograph|director of photography/i, 'Camera'],
  [/^director|director$/i, 'Directing'],
  [/writer|screenplay|story|author|novel/i, 'Writing'],
  [/editor/i, 'Editing'],
  [/composer|music|sound/i, 'Sound'],
  [/costume|hair|make-?up/i, 'Costume & Make-Up'],
  [/visual effects|vfx/i, 'Visual Effects'],
];

const MIN_ROLES_FOR_PROFESSION = 3;
const MAX_PROFESSIONS = 3;

export function cleanDate(text: string | null | undefined): string | null {
  const date = text?.trim().slice(0, 10);
  return date?.length === 10 ? date : null;
}

function roleOf(entry: TmdbPersonCredit, kind: CreditRole['kind']): CreditRole {
  const character = entry.character?.trim();
  const castLabel = character ? `as ${character}` : 'Cast';
  const label = kind === 'cast' ? castLabel : (entry.job || entry.department || 'Crew').trim();
  return { kind, label, episodeCount: entry.episode_count ?? null };
}

/** Merges the crew entries and then the cast entries into one credit per title. */
export function normalizeCredits(raw: Pick<TmdbPerson, 'combined_credits'> | null) {
  const credits = new Map<string, PersonCredit>();
  for (const kind of ['crew', 'cast'] as const) {
    for (const entry of raw?.combined_credits?.[kind] ?? []) {
      if (!entry.id) continue;
      const mediaType = entry.media_type === 'tv' ? 'tv' : 'movie';
      const key = titleKey(mediaType, entry.id);
      const known = credits.get(key);
      const releaseDate =
        known?.releaseDate ?? cleanDate(entry.release_date) ?? cleanDate(entry.first_air_date);
      const role = roleOf(entry, kind);
      const roles = known?.roles ?? [];
      const hasRole = roles.some((other) => other.kind === kind && other.label === role.label);
      const largest = (held: number | null | undefined, next: unknown) =>
        Math.max(held ?? 0, numberOf(next));
      const { title, name, original_title, original_name } = entry;
      credits.set(key, {
        key,
        mediaType,
        tmdbId: entry.id,
        title: known?.title ?? (title || name || original_title || original_name || 'Untitled'),
        releaseDate,
        year: yearOf(releaseDate),
        posterPath: known?.posterPath || entry.poster_path || null,
        backdropPath: known?.backdropPath || entry.backdrop_path || null,
        episodeCount: largest(known?.episodeCount, entry.episode_count) || null,
        roles: hasRole ? roles : [...roles, role],
        popularity: largest(known?.popularity, entry.popularity),
        voteAverage: largest(known?.voteAverage, entry.vote_average) || null,
        voteCount: largest(known?.voteCount, entry.vote_count),
      });
    }
  }
  return [...credits.values()];
}

const isGuestRole = ({ kind, label }: CreditRole) =>
  kind === 'cast' && isAsOneself(label.replace(/^as /, ''));
const isGuest = ({ roles }: PersonCredit) => roles.every(isGuestRole);

/**
 * By votes, with appearances as oneself last. TMDB's popularity would put the talk shows that an
 * actor was a guest of before any film.
 */
function byNotability(a: PersonCredit, b: PersonCredit): number {
  return (
    Number(isGuest(a)) - Number(isGuest(b)) ||
    b.voteCount - a.voteCount ||
    b.popularity - a.popularity
  );
}

/** Undated credits first, then the newest. */
export function byChronology(a: PersonCredit, b: PersonCredit): number {
  if (a.releaseDate === b.releaseDate) return byNotability(a, b);
  if (!a.releaseDate || !b.releaseDate) return a.releaseDate ? 1 : -1;
  return a.releaseDate < b.releaseDate ? 1 : -1;
}

function bySoonest(a: PersonCredit, b: PersonCredit): number {
  return a.releaseDate === b.releaseDate ? b.popularity - a.popularity : byChronology(b, a);
}

/** Splits at today's UTC date; an undated credit is still to come. */
export function splitCredits(credits: PersonCredit[], now = new Date()) {
  const today = utcDate(now);
  const isReleased = ({ releaseDate }: PersonCredit) => !!releaseDate && releaseDate <= today;
  return {
    upcoming: credits.filter((credit) => !isReleased(credit)).sort(bySoonest),
    released: credits.filter(isReleased).sort(byNotability),
  };
}

export function creditCounts(credits: PersonCredit[]): CreditCounts {
  const movies = credits.filter((credit) => credit.mediaType === 'movie').length;
  return { total: credits.length, movies, tv: credits.length - movies };
}

/** The backdrop of the most notable credit that has one. */
export function deriveHeroBackdrop(credits: PersonCredit[]): string | null {
  return (
    credits.filter((credit) => credit.backdropPath).sort(byNotability)[0]?.backdropPath ?? null
  );
}

function departmentOfJob(job: string): string {
  return JOB_DEPARTMENT_RULES.find(([pattern]) => pattern.test(job))?.[1] ?? 'Crew';
}

/** "Director, Writer, Producer": what the person is known for, then the most frequent departments. */
export function professionLabel(credits: PersonCredit[], knownForDepartment?: string | null) {
  const counts = new Map<string, number>();
  for (const role of credits.flatMap((credit) => credit.roles)) {
    // Directors are guests of talk shows, too.
    if (isGuestRole(role)) continue;
    const department = role.kind === 'cast' ? 'Acting' : departmentOfJob(role.label);
    counts.set(department, (counts.get(department) ?? 0) + 1);
  }
  const frequent = [...counts]
    .filter(([, count]) => count >= MIN_ROLES_FOR_PROFESSION)
    .sort(([, a], [, b]) => b - a)
    .map(([department]) => department);
  const labels = [...new Set([knownForDepartment ?? '', ...frequent])].flatMap(
    (department) => DEPARTMENT_LABELS.get(department) ?? [],
  );
  return labels.slice(0, MAX_PROFESSIONS).join(', ') || null;
}
