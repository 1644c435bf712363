import { backend } from '../_shared/backend.ts';

type Person = { id: number; name: string; job?: string };
type ByCountry<Entry> = { results?: (Entry & { iso_3166_1: string })[] };
type Details = {
  credits?: { cast?: Person[]; crew?: Person[] };
  networks?: { name: string; logo_path: string | null }[];
  content_ratings?: ByCountry<{ rating: string }>;
  release_dates?: ByCountry<{ release_dates: { certification: string }[] }>;
};

/** Top billing only; the rest of a cast are minor roles. */
const CAST_KEPT = 20;

const kept = new Set<string>();

/**
 * Saves a title's cast, directors, networks and age rating whenever its full details are proxied.
 * Recommendations and members' statistics need them.
 */
export async function saveTitle(path: string, details: Details): Promise<void> {
  const [, mediaType, id] = /^\/(movie|tv)\/(\d+)(?:\?|$)/.exec(path) ?? [];
  const title = `${mediaType}:${id}`;
  const { credits, networks = [] } = details;
  if (!id || !credits || kept.has(title)) return;

  const key = { media_type: mediaType, tmdb_id: Number(id) };
  const directors = credits.crew?.filter(({ job }) => job === 'Director') ?? [];
  const people = [
    ...(credits.cast ?? []).slice(0, CAST_KEPT).map((person) => ({ person, job: 'actor' })),
    ...directors.map((person) => ({ person, job: 'director' })),
  ].map(({ person, job }) => ({ ...key, person_id: person.id, name: person.name, job }));
  const sources = networks.map(({ name, logo_path }) => ({
    ...key,
    kind: 'network',
    name,
    logo_path,
  }));
  const age_rating = ageRatingOf(details);
  const ratings = age_rating ? [{ ...key, age_rating }] : [];

  await saveRows('title_people', people, 'media_type,tmdb_id,person_id,job');
  await saveRows('title_sources', sources, 'media_type,tmdb_id,kind,name');
  await saveRows('title_age_ratings', ratings, 'media_type,tmdb_id');
  if (kept.size >= 5000) kept.clear();
  kept.add(title);
}

/** The American rating, else the first that any country gives. */
function ageRatingOf({ content_ratings, release_dates }: Details): string | undefined {
  const ofFilm = release_dates?.results?.flatMap(({ iso_3166_1, release_dates: releases }) =>
    releases.map(({ certification }) => ({ iso_3166_1, rating: certification })),
  );
  const rated = (content_ratings?.results ?? ofFilm ?? []).filter(({ rating }) => rating);
  return (rated.find(({ iso_3166_1 }) => iso_3166_1 === 'US') ?? rated[0])?.rating;
}

async function saveRows(table: string, rows: object[], onConflict: string) {
  if (rows.length === 0) return;
  const { error } = await backend.from(table).upsert(rows, { onConflict, ignoreDuplicates: true });
  if (error) throw error;
}
