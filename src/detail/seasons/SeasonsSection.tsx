import { type Ref, useImperativeHandle, useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';

import { usePresentTime } from '@/core/hooks/usePresentTime';
import { MINUTE_MS } from '@/core/values/calendarDay';
import { isSeasonCaughtUp } from '@/detail/seasonTicks';
import { useTranslation } from '@/i18n/useTranslation';
import { showDialog } from '@/platform/dialog';
import type { ShownSeason } from '@/tracking/displaySeasons';
import { isSeasonFullyUpcoming } from '@/tracking/progress/watchableEpisodes';
import { regularSeasons } from '@/tracking/showFacts';
import { getSeasonProgress } from '@/tracking/upNext';
import { CrossFade } from '@/ui/motion/CrossFade';
import { confirmAction } from '@/ui/sheet/confirmAction';

import { SeasonList, type SeasonListProps } from './SeasonList';
import { SeasonsHeader, type SeasonsLayout } from './SeasonsHeader';
import { SeasonsSkeleton } from './SeasonsSkeleton';
import { SeasonStrip } from './SeasonStrip';

export type SeasonsHandle = {
  /** Switches to the compact list and opens the season, if one is given. */
  showCompactList: (season?: number | null) => void;
};

type Props = Omit<SeasonListProps, 'views'> & {
  ref?: Ref<SeasonsHandle>;
  seasons: ShownSeason[] | null | undefined;
  /** The series' details are loading. */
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
    disabled: props.disabled,
    upcoming: isSeasonFullyUpcoming(
      season,
      props.details,
      props.seasonEpisodes[season.season_number],
      now,
    ),
    onToggleWatched: onToggleSeasonWatched,
  }));
  if (!loading && views.length === 0) return null;

  async function openMenu() {
    if (!onMarkAllWatched) {
      showDialog('Coming soon', 'More season options will be available in an upcoming update.');
      return;
    }
    const isConfirmed = await confirmAction({
      title: t('showDetail.seasons.markAllTitle'),
      message: t('showDetail.seasons.markAllBody'),
      confirmLabel: t('showDetail.seasons.markAllConfirm'),
    });
    if (isConfirmed) onMarkAllWatched();
  }

  return (
    <View style={[styles.section, style]}>
      <SeasonsHeader
        count={views.length}
        loading={loading}
        layout={layout}
        isMenuDisabled={props.disabled}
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
