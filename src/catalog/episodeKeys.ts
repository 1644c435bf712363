import { twoDigits } from '@/core/values/twoDigits';

/**
 * One episode in a row's lists of watched episodes: "S1E3", unpadded, in TMDB's numbering. `& {}` keeps the
 * name in inferred types, where the linter looks for it.
 */
export type EpisodeKey = string & {};

/** Season and episode number. */
export type EpisodePosition = { season: number; episode: number };

type Numeral = number | string | null | undefined;

/** An episode's place in its series: one number that orders all episodes. A missing part counts as 0. */
export function episodePos(season: Numeral, episode: Numeral): number {
  return (Number(season) || 0) * 10_000 + (Number(episode) || 0);
}

/** The same for a position; 0 without one. */
export const placeOf = (position: { season?: Numeral; episode?: Numeral } | null | undefined) =>
  episodePos(position?.season, position?.episode);

export function episodeKey(season: number, episode: number): EpisodeKey {
  return `S${season}E${episode}`;
}

/** The numbers of a key in any letter case, padded or not; null for another text such as "watched". */
export function parseEpisodeKey(key: string | null | undefined): EpisodePosition | null {
  const match = /^S(\d+)E(\d+)$/i.exec(key ?? '');
  return match && { season: Number(match[1]), episode: Number(match[2]) };
}

/** The code to show for an episode: "S01E05", never a stored key. Null for a whole title. */
export function episodeCode(
  season: number | null | undefined,
  episode: number | null | undefined,
): string | null {
  if (season == null || episode == null || (season === 0 && episode === 0)) return null;
  return `S${twoDigits(season)}E${twoDigits(episode)}`;
}

/** The same for the episodes that count for progress: null for specials too, which have season 0. */
export function epCode(season: Numeral, episode: Numeral): string | null {
  const [seasonNumber, episodeNumber] = [Number(season), Number(episode)];
  return seasonNumber && episodeNumber ? episodeCode(seasonNumber, episodeNumber) : null;
}

/** Whether the keys hold an episode. */
export function watchedKeyIncludes(
  keys: EpisodeKey[] | null | undefined,
  season: number | null | undefined,
  episode: number | null | undefined,
): boolean {
  if (!keys?.length || season == null || episode == null) return false;
  return keys.includes(episodeKey(season, episode));
}

/** The furthest regular episode among the keys. */
export function furthestWatched(
  keys: EpisodeKey[] | null | undefined,
): { season: number; episode: number } | null {
  let furthest: ReturnType<typeof parseEpisodeKey> = null;
  for (const key of keys ?? []) {
    const watched = parseEpisodeKey(key);
    const isFurther = placeOf(watched) > placeOf(furthest);
    if (watched?.season && isFurther) furthest = watched;
  }
  return furthest;
}

/** How many keys count towards progress: specials don't. */
export function countWatched(keys: Iterable<EpisodeKey> | null | undefined): number {
  return [...new Set(keys)].filter((key) => !/^S0+E/i.test(key)).length;
}
