import { backend } from '../_shared/backend.ts';

type Person = { id: number; name: string; job?: string };
type Details = {
  credits?: { cast?: Person[]; crew?: Person[] };
  networks?: { name: string; logo_path: string | null }[];
};

/** Top billing only; the rest of a cast are minor roles. */
const CAST_KEPT = 20;

const kept = new Set<string>();

/**
 * Saves a title's cast, directors and networks whenever its full details are proxied.
 * Recommendations and members' statistics need them.
 */
export async function saveTitle(path: string, text: string): Promise<void> {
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

  await saveRows('title_people', people, 'media_type,tmdb_id,person_id,job');
  await saveRows('title_sources', sources, 'media_type,tmdb_id,kind,name');
  if (kept.size >= 5000) kept.clear();
  kept.add(title);
}

async function saveRows(table: string, rows: object[], onConflict: string) {
  if (rows.length === 0) return;
  const { error } = await backend()
    .from(table)
    .upsert(rows, { onConflict, ignoreDuplicates: true });
  if (error) throw error;
}
