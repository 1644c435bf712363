import { backend } from './backend.ts';
import { later } from './later.ts';
import { nameTitle } from './nameTitle.ts';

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
export const CATALOGUE_LANGUAGE = 'fa-IR';

/**
 * Stores what the catalogue says of a title whenever its details are read. A film is stored by the
 * time this resolves, because the app reads its row next.
 */
export async function saveNames(path: string, details: Details): Promise<void> {
  const [place = '', ...query] = path.split('?');
  const [, mediaType, id] = /^\/(movie|tv)\/(\d+)$/.exec(place) ?? [];
  if (!id) return;
  // A member could name a second language, and TMDB may take that one.
  const languages = new URLSearchParams(query.join('?')).getAll('language');
  const isInCatalogueLanguage = languages.join() === CATALOGUE_LANGUAGE;
  const tmdb_id = Number(id);
  const names = {
    title: details.title || details.name || '',
    poster_path: details.poster_path || null,
  };
  const genre_ids = details.genres?.map((genre) => genre.id) ?? [];
  const genres = genre_ids.length > 0 && { genre_ids };

  if (mediaType === 'tv') {
    // Without the columns of its ratings, which keep their values and their age.
    const key = { tmdb_id, media_type: 'tv' };
    const series = { ...key, ...genres, ...(isInCatalogueLanguage && names) };
    const saved = save('ratings_cache', series, 'tmdb_id,media_type');
    later(isInCatalogueLanguage ? saved : saved.then(() => nameTitle(key, names)));
  } else if (isInCatalogueLanguage) {
    await save('movies', { tmdb_id, ...names, ...genres, ...filmFields(details) }, 'tmdb_id');
  }
}

function filmFields(details: Details) {
  const now = new Date().toISOString();
  return {
    backdrop_path: details.backdrop_path || null,
    // Without a translation, only the full details have a text: the English one.
    ...(details.overview && { overview: details.overview }),
    release_date: details.release_date || null,
    runtime: details.runtime || null,
    popularity: details.popularity ?? null,
    vote_average: details.vote_average ?? null,
    last_tmdb_sync: now,
    updated_at: now,
  };
}

async function save(table: string, row: object, onConflict: string) {
  await backend.from(table).upsert(row, { onConflict }).throwOnError();
}
