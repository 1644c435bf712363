import { type Ref, useImperativeHandle, useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';

import { MINUTE_MS } from '@/core/calendarDay';
import { usePresentTime } from '@/core/usePresentTime';
import { askToConfirm } from '@/detail/alerts';
import { isSeasonCaughtUp } from '@/detail/seasonTicks';
import { useTranslation } from '@/i18n/useTranslation';
import { showDialog } from '@/platform/dialog';
import type { ShownSeason } from '@/tracking/displaySeasons';
import { isSeasonFullyUpcoming } from '@/tracking/progress/watchableEpisodes';
import { regularSeasons } from '@/tracking/showFacts';
import { getSeasonProgress } from '@/tracking/upNext';
import { CrossFade } from '@/ui/CrossFade';

import { SeasonList, type SeasonListProps } from './SeasonList';
import { SeasonsHeader, type SeasonsLayout } from './SeasonsHeader';
import { SeasonsSkeleton } from './SeasonsSkeleton';
import { SeasonStrip } from './SeasonStrip';

export type SeasonsHandle = {
  /** Turns to the compact list; with a season it also asks the page for that season. */
  showCompactList: (season?: number | null) => void;
};

type Props = Omit<SeasonListProps, 'views'> & {
  ref?: Ref<SeasonsHandle>;
  seasons: ShownSeason[] | null | undefined;
  /** The series' details are on their way. */
  loading?: boolean;
  onToggleSeasonWatched?: (season: ShownSeason) => void;
  onMarkAllWatched?: () => void;
  style?: StyleProp<ViewStyle>;
};

/** The seasons of a series, as a strip of posters or as a list that opens to the episodes. */
export function SeasonsSection({ ref, seasons, loading = false, style, ...props }: Props) {
  const { t } = useTranslation();
  const now = new Date(usePresentTime(MINUTE_MS));
  const [layout, setLayout] = useState<SeasonsLayout>('cards');
  const { onExpandSeason, onToggleSeasonWatched, onMarkAllWatched, ...list } = props;

  function showCompactList(season?: number | null) {
    setLayout('compact');
    if (season != null) onExpandSeason?.(season);
  }
  useImperativeHandle(ref, () => ({ showCompactList }));

  const views = regularSeasons(seasons).map((season) => ({
    season,
    progress: getSeasonProgress(season, props.watchedEpisodes),
    isCaughtUp: isSeasonCaughtUp(season, props, now),
    busy: season.season_number === props.busySeasonNumber,
    upcoming: isSeasonFullyUpcoming(
      season,
      props.details,
      props.seasonEpisodes[season.season_number],
      now,
    ),
    onToggleWatched: onToggleSeasonWatched,
  }));
  if (!loading && views.length === 0) return null;

  function openMenu() {
    if (!onMarkAllWatched) {
      showDialog('Coming soon', 'More season options will be available in an upcoming update.');
      return;
    }
    askToConfirm(t('showDetail.seasons.markAllTitle'), t('showDetail.seasons.markAllBody'), {
      text: t('showDetail.seasons.markAllConfirm'),
      onPress: onMarkAllWatched,
    });
  }

  return (
    <View style={[styles.section, style]}>
      <SeasonsHeader
        count={views.length}
        loading={loading}
        layout={layout}
        onChangeLayout={() => setLayout(layout === 'cards' ? 'compact' : 'cards')}
        onOpenMenu={openMenu}
      />
      <CrossFade loading={loading} skeleton={<SeasonsSkeleton layout={layout} />}>
        {layout === 'cards' ? (
          <SeasonStrip views={views} onShowList={showCompactList} />
        ) : (
          <SeasonList {...list} views={views} onExpandSeason={onExpandSeason} />
        )}
      </CrossFade>
    </View>
  );
}

const styles = StyleSheet.create({ section: { marginTop: 22 } });
