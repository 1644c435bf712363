import { getEpisodeCredits, getMovieDetails, getTvShowDetails } from '@/catalog/tmdb';
import { isAsOneself } from '@/catalog/tmdbPeople';
import type { TmdbCastMember } from '@/catalog/tmdbRecords';
import type { MediaType } from '@/core/backend/database';
import { useLoad } from '@/core/loading/useLoad';

/** A character to choose, with the picture of who plays it. */
export type CharacterChoice = {
  key: string;
  /** The actor's id; null for someone who is not listed. */
  id: number | null;
  name: string;
  profilePath: string | null;
};

export type FeedbackTarget = {
  /** Whether the whole title is rated, not one episode. */
  titleMode: boolean;
  mediaType: MediaType;
  tmdbId: number;
  seasonNumber: number;
  episodeNumber: number;
};

const MAX_CHARACTERS = 12;

async function castOf(target: FeedbackTarget): Promise<TmdbCastMember[]> {
  const { titleMode, mediaType, tmdbId, seasonNumber, episodeNumber } = target;
  if (titleMode) {
    const isFilm = mediaType === 'movie';
    const details = await (isFilm ? getMovieDetails(tmdbId) : getTvShowDetails(tmdbId));
    return details.credits?.cast ?? [];
  }
  const { cast, guestStars } = await getEpisodeCredits(tmdbId, seasonNumber, episodeNumber);
  return [...cast, ...guestStars];
}

/** The first characters of a cast, each person once. */
function toCharacterChoices(people: TmdbCastMember[]): CharacterChoice[] {
  const choices = new Map<number, CharacterChoice>();
  for (const { id, character, name, profile_path } of people) {
    const shown = (!isAsOneself(character) && character?.trim()) || name;
    if (!id || !shown || choices.has(id)) continue;
    choices.set(id, { key: `p-${id}`, id, name: shown, profilePath: profile_path ?? null });
  }
  return [...choices.values()].slice(0, MAX_CHARACTERS);
}

/** The characters to pick a favourite from; null while loading, empty when the cast fails to load. */
export function useCast(target: FeedbackTarget): CharacterChoice[] | null {
  const cast = useLoad(() => castOf(target).then(toCharacterChoices, () => []), { key: target });
  return cast.data ?? null;
}
