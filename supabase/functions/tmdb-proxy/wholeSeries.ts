type Person = { id: number; name: string; order?: number; total_episode_count: number };
type Role = { character: string; episode_count: number };
type OfAllSeasons = {
  cast?: (Person & { roles: Role[] })[];
  crew?: (Person & { jobs: { job: string }[] })[];
};
type Details = OfAllSeasons & {
  credits?: object;
  aggregate_credits?: OfAllSeasons;
  episode_run_time?: number[];
  'season/1'?: { episodes?: { runtime?: number | null }[] };
};

const DETAILS = /^\/tv\/\d+$/;
const CREDITS = /^(\/tv\/\d+)\/credits$/;

/** Enough for every page; a long series has a thousand guests. */
const PEOPLE_SENT = 50;

/**
 * Asks for more of a series than the app does. TMDB's "credits" are the regulars of the newest
 * season: "Stargate SG-1" lacks its lead, and no series has a director. Few have an episode length.
 */
export function wholeSeriesPath(path: string): string {
  const [place = '', ...rest] = path.split('?');
  if (!DETAILS.test(place)) {
    return [place.replace(CREDITS, '$1/aggregate_credits'), ...rest].join('?');
  }
  const query = new URLSearchParams(rest.join('?'));
  const parts = query.get('append_to_response')?.split(',') ?? [];
  if (parts.includes('credits')) parts.push('aggregate_credits');
  query.set('append_to_response', [...parts, 'season/1'].join(','));
  return `${place}?${query}`;
}

/** Puts what came of it where the app looks. */
export function fillInWholeSeries(path: string, details: Details): void {
  const [place = ''] = path.split('?');
  if (CREDITS.test(place)) Object.assign(details, toCredits(details));
  if (!DETAILS.test(place)) return;
  const { aggregate_credits: all, 'season/1': first } = details;
  delete details.aggregate_credits;
  delete details['season/1'];
  if (all?.cast?.length) details.credits = toCredits(all);
  if (!details.episode_run_time?.length) details.episode_run_time = usualLength(first?.episodes);
}

/** Of the first season. The last episode, which every series comes with, is often a long finale. */
function usualLength(episodes: { runtime?: number | null }[] = []): number[] {
  const lengths = episodes.flatMap(({ runtime }) => runtime || []).sort((a, b) => a - b);
  return lengths.length ? [lengths[Math.floor((lengths.length - 1) / 2)]!] : [];
}

/** The cast and the directors in the form of a film's credits. */
function toCredits({ cast = [], crew = [] }: OfAllSeasons) {
  const directors = crew.filter(({ jobs }) => jobs.some(({ job }) => job === 'Director'));
  return {
    cast: cast
      .toSorted(byEpisodes)
      .slice(0, PEOPLE_SENT)
      .map(({ roles, ...person }, order) => ({
        ...person,
        character: mainRole(roles)?.character ?? '',
        order,
      })),
    crew: directors
      .toSorted(byEpisodes)
      .slice(0, PEOPLE_SENT)
      .map(({ jobs: _, ...person }) => ({ ...person, job: 'Director' })),
  };
}

/** Whoever is in most episodes comes first, then the order of billing counts. */
const byEpisodes = (one: Person, other: Person) =>
  other.total_episode_count - one.total_episode_count || (one.order ?? 0) - (other.order ?? 0);

/** One actor can play several. */
const mainRole = (roles: Role[]) =>
  roles.toSorted((one, other) => other.episode_count - one.episode_count)[0];
