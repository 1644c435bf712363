import type { Translate } from '@/i18n/textKeys';
import type { ShownSeason } from '@/tracking/displaySeasons';
import type { SeasonProgress } from '@/tracking/upNext';

/** What a card and a row show of a season. */
export type SeasonView = {
  season: ShownSeason;
  progress: SeasonProgress;
  /** Every aired episode is ticked, so the ring clears the season. */
  isCaughtUp: boolean;
  onToggleWatched?: (season: ShownSeason) => void;
  /** The page is fetching the season's episodes. */
  busy: boolean;
  /** It is not known what is watched: the ring can't be pressed, and no count shows. */
  disabled?: boolean;
  /** No episode of the season may be ticked yet. */
  upcoming: boolean;
};

export type SeasonViewProps = SeasonView & { onPress: () => void };

export function seasonTitle(t: Translate, season: ShownSeason): string {
  return season.name || t('showDetail.seasons.seasonFallback', { number: season.season_number });
}

export function seasonYear(t: Translate, season: ShownSeason): string {
  return season.air_date?.slice(0, 4) || t('showDetail.seasons.tba');
}

/** The watched share of a season, from 0 to 1. */
export function watchedShare({ watched, total }: SeasonProgress): number {
  return total > 0 ? watched / total : 0;
}
