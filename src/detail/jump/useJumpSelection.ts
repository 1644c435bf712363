import { useEffect, useEffectEvent, useState } from 'react';

import type { EpisodeKey } from '@/catalog/episodeKeys';
import type { EpisodeLists } from '@/detail/titlePage';
import type { ShownSeason } from '@/tracking/displaySeasons';
import type { ShowFacts } from '@/tracking/showFacts';

import { episodeOnSeasonTap, type JumpSeason, keptEpisode } from './jumpSelection';

export type JumpSource = {
  seasons?: ShownSeason[];
  /**
   * The screen's episode lists, by the number under which their season is shown. One that could not
   * be loaded is empty.
   */
  seasonEpisodes?: EpisodeLists;
  loadingSeason?: number | null;
  /** The season as shown and TMDB's episode number. */
  initialSeason?: number;
  initialEpisode?: number;
  /** The watched episodes of the current pass. */
  watchedKeys?: EpisodeKey[];
  details?: ShowFacts | null;
  /** Asks the screen for a season's episodes. */
  onRequestSeasonEpisodes: (season: number) => void;
};

/**
 * The selection of the jump sheet. While a jump runs, the selection ignores its optimistic ticks,
 * because the jump can still be cancelled.
 */
export function useJumpSelection({
  isJumping,
  seasons = [],
  seasonEpisodes = {},
  loadingSeason = null,
  initialSeason = 1,
  initialEpisode = 1,
  watchedKeys = [],
  details = null,
  onRequestSeasonEpisodes,
}: JumpSource & { isJumping: boolean }) {
  const initial = { season: initialSeason, episode: initialEpisode };
  const [start, setStart] = useState(initial);
  const [chosen, setChosen] = useState(initial);

  const watched = new Set(watchedKeys);
  const jumpSeason = (number: number): JumpSeason => ({
    season: seasons.find((season) => season.season_number === number) ?? {
      season_number: number,
      episode_count: 0,
    },
    episodes: seasonEpisodes[number],
    watched,
    details,
  });

  const season = jumpSeason(chosen.season);
  const episode = keptEpisode(season, chosen.episode);
  const isMoved = start.season !== initialSeason || start.episode !== initialEpisode;
  if (isMoved && !isJumping) {
    setStart(initial);
    setChosen(initial);
  } else if (episode !== chosen.episode) {
    setChosen({ ...chosen, episode });
  }

  const isMissing = !season.episodes;
  const isRequested = loadingSeason === chosen.season;
  const isLoading = isMissing || (!season.episodes?.length && isRequested);
  const request = useEffectEvent(onRequestSeasonEpisodes);
  useEffect(() => {
    if (isMissing && !isRequested) request(chosen.season);
  }, [isMissing, isRequested, chosen.season]);

  return {
    jumpSeason,
    season,
    seasonNumber: chosen.season,
    episode,
    isLoading,
    selectSeason: (number: number) =>
      setChosen({ season: number, episode: episodeOnSeasonTap(jumpSeason(number)) }),
    selectEpisode: (number: number) => setChosen({ ...chosen, episode: number }),
  };
}
