import { Fragment } from 'react';
import { StyleSheet, View } from 'react-native';

import type { EpisodeKey } from '@/catalog/episodeKeys';
import type { TmdbTitleDetails } from '@/catalog/tmdbRecords';
import type { EpisodeLists } from '@/detail/titlePage';
import type { DisplayEpisode, ShownSeason } from '@/tracking/displaySeasons';
import { radius, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import { SeasonEpisodesList } from './SeasonEpisodesList';
import type { SeasonView } from './seasonFacts';
import { SeasonRow } from './SeasonRow';

/** Season numbers are those shown; only `onToggleEpisode` uses TMDB's. */
export type SeasonListProps = {
  views: SeasonView[];
  watchedEpisodes: EpisodeKey[] | null | undefined;
  /** The season whose episodes are being fetched. */
  busySeasonNumber: number | null;
  /** The open season. */
  expandedSeason: number | null;
  seasonEpisodes: EpisodeLists;
  details: TmdbTitleDetails | null;
  /** Every episode of the series has aired, whatever the dates say. */
  fullyAired?: boolean;
  /** Nothing can be ticked, as while it is not known what is. */
  disabled?: boolean;
  onExpandSeason?: (season: number) => void;
  onToggleEpisode: (season: number, episode: number) => void;
  onEpisodePress?: (season: ShownSeason, episode: DisplayEpisode) => void;
  onCheckAllSeason?: (season: ShownSeason) => void;
};

/** The seasons as rows, the open one with its episodes. */
export function SeasonList({ views, onEpisodePress, onCheckAllSeason, ...props }: SeasonListProps) {
  const styles = useStyles(getStyles);

  const episodesOf = (season: ShownSeason) => {
    const episodes = props.seasonEpisodes[season.season_number];
    return (
      <View style={styles.episodes}>
        <SeasonEpisodesList
          episodes={episodes}
          watchedEpisodes={props.watchedEpisodes}
          details={props.details}
          fullyAired={props.fullyAired}
          disabled={props.disabled}
          loading={season.season_number === props.busySeasonNumber && !episodes}
          onToggleEpisode={props.onToggleEpisode}
          onEpisodePress={onEpisodePress && ((episode) => onEpisodePress(season, episode))}
          onCheckAll={onCheckAllSeason && (() => onCheckAllSeason(season))}
        />
      </View>
    );
  };

  return (
    <View style={styles.list}>
      {views.map((view) => {
        const number = view.season.season_number;
        const expanded = number === props.expandedSeason;
        return (
          <Fragment key={number}>
            <SeasonRow
              {...view}
              expanded={expanded}
              isLast={false}
              onPress={() => props.onExpandSeason?.(number)}
            />
            {expanded && episodesOf(view.season)}
          </Fragment>
        );
      })}
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    list: { paddingHorizontal: 16 },
    episodes: {
      // Up into the gap below the row, so that both read as one.
      marginTop: -4,
      marginBottom: 8,
      overflow: 'hidden',
      borderWidth: StyleSheet.hairlineWidth,
      borderColor: colors.border,
      borderRadius: radius.md,
      backgroundColor: colors.card,
    },
  });
