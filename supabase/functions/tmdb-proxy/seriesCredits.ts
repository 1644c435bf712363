type Person = { id: number; name: string };
type OfAllSeasons = Person & { total_episode_count: number; roles: { character: string }[] };
type Details = {
  number_of_seasons?: number;
  credits?: { cast?: (Person & { character?: string; order?: number })[] };
  aggregate_credits?: { cast?: OfAllSeasons[] };
};

/** Enough for every page; a long series has a thousand guests. */
const CAST_SENT = 50;

/**
 * Gives a series the cast of all its seasons, whoever is in most episodes first. TMDB's "credits" are those of the newest
 * season: "Stargate SG-1" lacks its lead, and a series without regulars has no cast at all.
 */
export function fillInWholeCast(details: Details): void {
  const { credits, aggregate_credits: all, number_of_seasons: seasons = 0 } = details;
  delete details.aggregate_credits;
  if (!credits || !all?.cast?.length || (seasons < 2 && credits.cast?.length)) return;
  credits.cast = all.cast
    .toSorted((one, other) => other.total_episode_count - one.total_episode_count)
    .slice(0, CAST_SENT)
    .map(({ roles, ...person }, order) => ({ ...person, character: roles[0]?.character, order }));
}
