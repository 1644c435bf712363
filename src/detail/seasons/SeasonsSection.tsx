import { Fragment, type Ref, useImperativeHandle, useState } from 'react';
import { ScrollView, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';

import type { TmdbTitleDetails } from '@/catalog/tmdbRecords';
import { useTranslation } from '@/i18n/useTranslation';
import { showDialog } from '@/platform/dialog';
import type { DisplayEpisode, ShownSeason } from '@/tracking/displaySeasons';
import type { EpisodeKey } from '@/tracking/episodeKeys';
import { regularSeasons } from '@/tracking/showFacts';
import { getSeasonProgress } from '@/tracking/upNext';
import { isSeasonFullyUpcoming } from '@/tracking/watchableEpisodes';
import { CrossFade } from '@/ui/CrossFade';
import { SkeletonStack } from '@/ui/SkeletonStack';
import { radius, type ThemePalette } from '@/ui/theme';
import { useStyles } from '@/ui/useStyles';

import type { EpisodeLists } from '../titlePage';
import { AllEpisodesCard } from './AllEpisodesCard';
import { SeasonCard } from './SeasonCard';
import { SeasonEpisodesList } from './SeasonEpisodesList';
import { SeasonRow } from './SeasonRow';
import { SeasonsHeader, type SeasonsLayout } from './SeasonsHeader';
import { SeasonCardSkeleton, SeasonRowSkeleton } from './SeasonSkeletons';

export type SeasonsHandle = {
  /** Turns to the compact list; with a season it also asks the page for that season. */
  showCompactList: (season?: number | null) => void;
};

/** Season numbers are those shown; `onToggleEpisode` alone speaks TMDB's. */
type Props = {
  ref?: Ref<SeasonsHandle>;
  seasons: ShownSeason[] | null | undefined;
  loading?: boolean;
  watchedEpisodes: EpisodeKey[] | null | undefined;
  busySeasonNumber: number | null;
  expandedSeason: number | null;
  seasonEpisodes: EpisodeLists;
  details: TmdbTitleDetails | null;
  fullyAired?: boolean;
  style?: StyleProp<ViewStyle>;
  onToggleSeasonWatched?: (season: ShownSeason) => void;
  onExpandSeason?: (season: number) => void;
  onToggleEpisode: (season: number, episode: number) => void;
  onEpisodePress?: (season: ShownSeason, episode: DisplayEpisode) => void;
  onCheckAllSeason?: (season: ShownSeason) => void;
  onMarkAllWatched?: () => void;
};

/** The seasons of a series, as a strip of posters or as a list that opens to the episodes. */
export function SeasonsSection(props: Props) {
  const { loading = false, onExpandSeason, onEpisodePress, onCheckAllSeason } = props;
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const [layout, setLayout] = useState<SeasonsLayout>('cards');
  const isCards = layout === 'cards';
  const seasons = regularSeasons(props.seasons);

  function showCompactList(season?: number | null) {
    setLayout('compact');
    if (season != null) onExpandSeason?.(season);
  }
  useImperativeHandle(props.ref, () => ({ showCompactList }));

  if (!loading && seasons.length === 0) return null;

  function openMenu() {
    if (!props.onMarkAllWatched) {
      showDialog('Coming soon', 'More season options will be available in an upcoming update.');
      return;
    }
    showDialog(t('showDetail.seasons.markAllTitle'), t('showDetail.seasons.markAllBody'), [
      { text: t('lists.cancel'), style: 'cancel' },
      { text: t('showDetail.seasons.markAllConfirm'), onPress: () => props.onMarkAllWatched?.() },
    ]);
  }

  const viewOf = (season: ShownSeason) => ({
    season,
    progress: getSeasonProgress(season, props.watchedEpisodes),
    busy: season.season_number === props.busySeasonNumber,
    upcoming: isSeasonFullyUpcoming(
      season,
      props.details,
      props.seasonEpisodes[season.season_number],
    ),
    onToggleWatched: props.onToggleSeasonWatched,
  });

  const cards = () => (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      contentContainerStyle={styles.strip}
    >
      {seasons.map((season) => (
        <SeasonCard
          key={season.season_number}
          {...viewOf(season)}
          onPress={() => showCompactList(season.season_number)}
        />
      ))}
      <AllEpisodesCard onPress={() => showCompactList()} />
    </ScrollView>
  );

  const episodesOf = (season: ShownSeason) => {
    const episodes = props.seasonEpisodes[season.season_number];
    return (
      <View style={styles.episodes}>
        <SeasonEpisodesList
          episodes={episodes}
          watchedEpisodes={props.watchedEpisodes}
          details={props.details}
          fullyAired={props.fullyAired}
          loading={season.season_number === props.busySeasonNumber && !episodes}
          onToggleEpisode={props.onToggleEpisode}
          onEpisodePress={onEpisodePress && ((episode) => onEpisodePress(season, episode))}
          onCheckAll={onCheckAllSeason && (() => onCheckAllSeason(season))}
        />
      </View>
    );
  };

  const list = () => (
    <View style={styles.list}>
      {seasons.map((season) => {
        const expanded = season.season_number === props.expandedSeason;
        return (
          <Fragment key={season.season_number}>
            <SeasonRow
              {...viewOf(season)}
              expanded={expanded}
              isLast={false}
              onPress={() => onExpandSeason?.(season.season_number)}
            />
            {expanded && episodesOf(season)}
          </Fragment>
        );
      })}
    </View>
  );

  return (
    <View style={[styles.section, props.style]}>
      <SeasonsHeader
        count={seasons.length}
        loading={loading}
        layout={layout}
        onChangeLayout={() => setLayout(isCards ? 'compact' : 'cards')}
        onOpenMenu={openMenu}
      />
      <CrossFade loading={loading} skeleton={<SeasonsSkeleton layout={layout} />}>
        {isCards ? cards() : list()}
      </CrossFade>
    </View>
  );
}

function SeasonsSkeleton({ layout }: { layout: SeasonsLayout }) {
  const styles = useStyles(getStyles);
  if (layout === 'cards') {
    return (
      <SkeletonStack
        horizontal
        count={3}
        gap={12}
        style={styles.skeletons}
        renderItem={() => <SeasonCardSkeleton />}
      />
    );
  }
  return (
    <SkeletonStack
      count={3}
      gap={0}
      style={styles.list}
      renderItem={(index) => <SeasonRowSkeleton isLast={index === 2} />}
    />
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    section: { marginTop: 22 },
    strip: { gap: 12, paddingHorizontal: 16 },
    // The third card runs over the edge, as the strip does.
    skeletons: { paddingHorizontal: 16, overflow: 'hidden' },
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
