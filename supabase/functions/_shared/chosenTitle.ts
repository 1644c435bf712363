import { AdminError } from './members.ts';
import { readTmdb, type TmdbTitle } from './tmdb.ts';

/** The TMDB title that an admin chose, looked up so that no invalid id is stored. */
export async function readChosenTitle(mediaType: unknown, tmdbId: unknown) {
  const isValid = (mediaType === 'movie' || mediaType === 'tv') && Number.isInteger(tmdbId);
  const title = isValid ? await readTmdb<TmdbTitle>(`/${mediaType}/${tmdbId}`) : null;
  if (!title) throw new AdminError('TMDB has no such title.');
  return { ...title, media_type: String(mediaType) };
}
