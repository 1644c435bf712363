import { backend } from '../_shared/backend.ts';

type Person = { id: number; name: string; job?: string };
type Details = {
  credits?: { cast?: Person[]; crew?: Person[] };
  networks?: { name: string; logo_path: string | null }[];
};

/** Billed first; further down stand guests of one scene. */
const CAST_KEPT = 20;

const kept = new Set<string>();

/**
 * Keeps who plays in a title, who directed it and which networks show it, whenever its full details
 * pass by: recommendations and statistics of members need them.
 */
export async function keepTitle(path: string, text: string): Promise<void> {
  const [, mediaType, id] = /^\/(movie|tv)\/(\d+)(?:\?|$)/.exec(path) ?? [];
  const title = `${mediaType}:${id}`;
  if (!id || kept.has(title)) return;
  const { credits, networks = [] } = JSON.parse(text) as Details;
  if (!credits) return;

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

  await keepRows('title_people', people, 'media_type,tmdb_id,person_id,job');
  await keepRows('title_sources', sources, 'media_type,tmdb_id,kind,name');
  if (kept.size >= 5000) kept.clear();
  kept.add(title);
}

async function keepRows(table: string, rows: object[], onConflict: string) {
  if (rows.length === 0) return;
  const { error } = await backend()
    .from(table)
    .upsert(rows, { onConflict, ignoreDuplicates: true });
  if (error) throw error;
}
