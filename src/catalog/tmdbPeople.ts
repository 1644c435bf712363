import type { TmdbId } from './tmdb';
import { MIN_VOTES } from './tmdbLists';
import type { TmdbImage, TmdbSearchResult } from './tmdbRecords';
import { TMDB_LANGUAGE, tmdbFetch } from './tmdbRequest';

/** A title in a person's list of credits. */
export type TmdbPersonCredit = TmdbSearchResult & {
  character?: string | null;
  job?: string | null;
  department?: string | null;
  episode_count?: number;
};

export type TmdbPerson = {
  id: number;
  name: string;
  profile_path?: string | null;
  known_for_department?: string | null;
  biography?: string;
  birthday?: string | null;
  deathday?: string | null;
  place_of_birth?: string | null;
  homepage?: string | null;
  imdb_id?: string | null;
  external_ids?: { imdb_id?: string | null };
  images?: { profiles?: TmdbImage[] };
  combined_credits?: { cast?: TmdbPersonCredit[]; crew?: TmdbPersonCredit[] };
};

/** Whether somebody is in a title without acting, as the guest of a talk show is. */
export const isAsOneself = (character: string | null | undefined) =>
  /^(self|himself|herself|themselves)\b/i.test(character?.trim() ?? '');

const LANGUAGE = `language=${TMDB_LANGUAGE}`;

/** Known for something that people have rated. TMDB's own list is led by actors of erotic films. */
export async function getPopularPeople(page = 1): Promise<TmdbSearchResult[]> {
  const { results = [] } = await tmdbFetch<{ results?: TmdbSearchResult[] }>(
    `/person/popular?${LANGUAGE}&page=${page}`,
  );
  return results.filter(({ known_for: titles = [] }) =>
    titles.some(({ vote_count = 0 }) => vote_count >= MIN_VOTES),
  );
}

export function getPersonDetails(personId: TmdbId): Promise<TmdbPerson> {
  return tmdbFetch(
    `/person/${personId}?${LANGUAGE}&append_to_response=combined_credits,images,external_ids`,
  );
}

export async function getPersonCombinedCredits(personId: TmdbId): Promise<TmdbPersonCredit[]> {
  const { cast } = await tmdbFetch<{ cast?: TmdbPersonCredit[] }>(
    `/person/${personId}/combined_credits?${LANGUAGE}`,
  );
  return cast ?? [];
}
