import { backend } from './backend.ts';
import { hasForeignName } from './fillFromEnglish.ts';
import { later } from './later.ts';
import { nameTitle } from './nameTitle.ts';

type Details = {
  title?: string;
  name?: string;
  original_title?: string;
  original_name?: string;
  original_language?: string;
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
  const title = details.title || details.name || '';
  const poster = { poster_path: details.poster_path || null };
  // While English can't be read, a Korean film comes under its Korean name. That replaces no other.
  const name = !hasForeignName(details) && { title };
  const genre_ids = details.genres?.map((genre) => genre.id) ?? [];
  const genres = genre_ids.length > 0 && { genre_ids };

  if (mediaType === 'tv') {
    // Without the columns of its ratings, which keep their values and their age.
    const key = { tmdb_id, media_type: 'tv' };
    const named = isInCatalogueLanguage && { ...poster, ...name };
    const saved = save('ratings_cache', { ...key, ...genres, ...named }, 'tmdb_id,media_type');
    const isNamed = isInCatalogueLanguage && name;
    later(isNamed ? saved : saved.then(() => nameTitle(key, { title, ...poster })));
  } else if (isInCatalogueLanguage) {
    const film = { tmdb_id, ...name, ...poster, ...genres, ...filmFields(details) };
    await save('movies', film, 'tmdb_id');
    const unnamed = () => backend.from('movies').update({ title }).match({ tmdb_id, title: '' });
    if (!name) await unnamed().throwOnError();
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
