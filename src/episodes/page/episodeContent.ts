import { type getEpisodeCredits, getSeasonEpisodes, getTvShowDetails } from '@/catalog/tmdb';
import type { TmdbEpisode, TmdbTitleDetails } from '@/catalog/tmdbRecords';

import type { EpisodeDetailParams } from './episodeParams';

export type EpisodeCredits = Awaited<ReturnType<typeof getEpisodeCredits>>;

export type NextEpisode = { seasonNumber: number; episode: TmdbEpisode };

/** The episode as its season lists it, or as the page was opened with. Throws the catalogue's errors. */
export async function readEpisode({ item, seasonNumber, episode }: EpisodeDetailParams) {
  const episodes = await getSeasonEpisodes(item.tmdb_id, seasonNumber);
  return episodes.find((one) => one.episode_number === episode.episode_number) ?? episode;
}

/** The episode that follows in TMDB's numbering, aired or not. Throws the catalogue's errors. */
export async function getSequentialNextEpisode(
  tmdbId: number,
  seasonNumber: number,
  episodeNumber: number,
): Promise<NextEpisode | null> {
  const episodes = await getSeasonEpisodes(tmdbId, seasonNumber);
  const following = episodes.find((episode) => episode.episode_number === episodeNumber + 1);
  if (following) return { seasonNumber, episode: following };

  const nextSeason = seasonNumber + 1;
  const { seasons } = await getTvShowDetails(tmdbId);
  if (!seasons?.some((season) => season.season_number === nextSeason)) return null;
  const later = await getSeasonEpisodes(tmdbId, nextSeason);
  const first = later.find((episode) => episode.episode_number === 1) ?? later[0];
  return first ? { seasonNumber: nextSeason, episode: first } : null;
}

/** A series' backdrops, its main one first. */
export function collectBackdropPaths(details: TmdbTitleDetails | null | undefined): string[] {
  const others = details?.images?.backdrops?.map((image) => image.file_path) ?? [];
  return [...new Set([details?.backdrop_path ?? '', ...others].filter(Boolean))];
}

/** Always the same element for the same seed, by its 32-bit FNV-1a hash. */
export function pickStable<Item>(list: Item[] | null | undefined, seed: string): Item | null {
  if (!list?.length) return null;
  let hash = 0x811c9dc5 | 0;
  for (let index = 0; index < seed.length; index += 1) {
    hash = Math.imul(hash ^ seed.charCodeAt(index), 0x01000193);
  }
  return list[Math.abs(hash) % list.length] ?? null;
}

const names = (people: { name: string }[]) =>
  [...new Set(people.map((person) => person.name))].join(', ') || '—';

export function creditLines({ crew, guestStars }: EpisodeCredits) {
  return {
    director: names(crew.filter(({ job }) => job === 'Director')),
    writer: names(
      crew.filter(({ job, department }) => job === 'Writer' || department === 'Writing'),
    ),
    guestStars: names(guestStars),
  };
}
