import { backend } from './backend.ts';

type Key = { tmdb_id: number; media_type: string };
type Names = { title: string; poster_path: string | null };

/** Stores the name and poster of a title that has no name yet; one in the catalogue's language is kept. */
export async function nameTitle(key: Key, names: Names): Promise<void> {
  await backend.from('ratings_cache').update(names).match(key).is('title', null).throwOnError();
}
