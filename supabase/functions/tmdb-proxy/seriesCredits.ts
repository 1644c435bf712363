type Person = { id: number; name: string; order?: number; total_episode_count: number };
type Role = { character: string; episode_count: number };
type OfAllSeasons = {
  cast?: (Person & { roles: Role[] })[];
  crew?: (Person & { jobs: { job: string }[] })[];
};
type Details = { credits?: object; aggregate_credits?: OfAllSeasons };

/** Enough for every page; a long series has a thousand guests. */
const PEOPLE_SENT = 50;

/** One actor can play several. */
const mainRole = (roles: Role[]) =>
  roles.toSorted((one, other) => other.episode_count - one.episode_count)[0];

/** Whoever is in most episodes comes first, then the order of billing counts. */
const byEpisodes = (one: Person, other: Person) =>
  other.total_episode_count - one.total_episode_count || (one.order ?? 0) - (other.order ?? 0);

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

/**
 * Gives a series the credits of all its seasons. TMDB's "credits" are the regulars of the newest one: "Stargate SG-1"
 * lacks its lead, an anthology has no cast at all, and none has a director.
 */
export function fillInCredits(path: string, details: Details): void {
  if (/^\/tv\/\d+\/credits/.test(path)) Object.assign(details, toCredits(details as OfAllSeasons));
  const { credits, aggregate_credits: all } = details;
  delete details.aggregate_credits;
  if (credits && all?.cast?.length) details.credits = toCredits(all);
}
