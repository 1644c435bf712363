import { backend } from '../_shared/backend.ts';
import { later } from '../_shared/later.ts';

type Details = {
  title?: string;
  name?: string;
  poster_path?: string | null;
  backdrop_path?: string | null;
  overview?: string;
  release_date?: string;
  runtime?: number | null;
  genres?: { id: number }[];
  popularity?: number;
  vote_average?: number;
};

/** The language of the app's own requests, in which all members share the stored names. */
const CATALOGUE_LANGUAGE = 'fa-IR';

/**
 * Stores what the catalogue says of a title whenever its details are proxied. A film is stored by the
 * time this resolves, because the app reads its row next.
 */
export async function saveNames(path: string, text: string): Promise<void> {
  const [place = '', query] = path.split('?');
  const [, mediaType, id] = /^\/(movie|tv)\/(\d+)$/.exec(place) ?? [];
  if (!id || new URLSearchParams(query).get('language') !== CATALOGUE_LANGUAGE) return;
  const details = JSON.parse(text) as Details;
  const names = {
    tmdb_id: Number(id),
    title: details.title || details.name || '',
    poster_path: details.poster_path || null,
  };
  if (mediaType === 'tv') {
    later(save('ratings_cache', { ...names, media_type: 'tv' }, 'tmdb_id,media_type'));
    return;
  }
  const now = new Date().toISOString();
  const film = {
    ...names,
    backdrop_path: details.backdrop_path || null,
    overview: details.overview || null,
    release_date: details.release_date || null,
    runtime: details.runtime || null,
    genre_ids: details.genres?.length ? details.genres.map((genre) => genre.id) : null,
    popularity: details.popularity ?? null,
    vote_average: details.vote_average ?? null,
    last_tmdb_sync: now,
    updated_at: now,
  };
  await save('movies', film, 'tmdb_id');
}

async function save(table: string, row: object, onConflict: string) {
  await backend().from(table).upsert(row, { onConflict }).throwOnError();
}
