import { useNavigation } from '@react-navigation/native';
import { StyleSheet, View } from 'react-native';

import { relativeDateLabel } from '@/catalog/englishDateLabels';
import type { PagedLoad } from '@/core/loading/usePagedLoad';
import { daysUntil, localMidnight } from '@/core/values/calendarDay';
import { CHEVRON_FORWARD } from '@/i18n/directionIcons';
import { useTranslation } from '@/i18n/useTranslation';
import { Badge, CardLine } from '@/movies/cards/cardParts';
import { shortDate } from '@/movies/cards/filmLabels';
import { MoviePosterCard } from '@/movies/cards/MoviePosterCard';
import { TitleRow } from '@/movies/cards/TitleRow';
import { type DayHeading, localizedGroupUpcomingMovies, withHeadings } from '@/movies/dayGroups';
import { FilmList } from '@/movies/FilmList';
import type { SegmentLayout } from '@/movies/segments';
import { openUpNextItem, type UpNextItem } from '@/tracking/upcoming/upNextItems';
import { ViewToggle } from '@/ui/controls/ViewToggle';
import { Icon } from '@/ui/Icon';
import { IconTile } from '@/ui/pictures/IconTile';
import { EmptyState } from '@/ui/states/EmptyState';
import { ErrorState } from '@/ui/states/ErrorState';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';

/** For nearer dates the group's heading is enough. */
const DATE_SHOWN_FROM_DAYS = 7;

type Props = SegmentLayout & { pages: PagedLoad<UpNextItem>; now: Date };

/** The user's films with a release still to come, by day or as posters. */
export function UpcomingView({ pages, now, view, onView, seen }: Props) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const { items } = pages;
  const [first] = items;

  function renderEntry(item: DayHeading | UpNextItem) {
    if ('label' in item) {
      return (
        <Text variant="caption" heading={2} weight="800" color="primary" style={styles.day}>
          {item.label}
        </Text>
      );
    }
    const kind = item.releaseKind ?? 'theatrical';
    if (view === 'grid') {
      return (
        <MoviePosterCard
          item={item}
          onOpen={() => openUpNextItem(navigation, item)}
          badgeLabel={t(`moviesLibrary.releaseKind.${kind}`)}
          extraMeta={relativeDateLabel(item.dateISO, now)}
        />
      );
    }
    const showsDate = (daysUntil(item.dateISO, now) ?? 0) >= DATE_SHOWN_FROM_DAYS;
    return (
      <TitleRow
        item={item}
        subtitle={t(`moviesLibrary.releaseKind.${kind}Full`)}
        trailing={<Icon name={CHEVRON_FORWARD} size={18} color="gray" />}
      >
        {!!item.provider && <Badge label={item.provider} />}
        {showsDate && <CardLine color="ink">{shortDate(localMidnight(item.dateISO))}</CardLine>}
      </TitleRow>
    );
  }

  const empty =
    pages.error === null ? (
      <EmptyState message={t('moviesLibrary.empty.upcoming')} />
    ) : (
      <ErrorState message={t('moviesLibrary.loadError')} onRetry={pages.refresh} />
    );
  return (
    <FilmList
      view={view}
      seen={seen}
      items={view === 'grid' ? items : withHeadings(localizedGroupUpcomingMovies(t, items, now))}
      keyOf={(item) => item.key}
      renderItem={renderEntry}
      pages={pages}
      refreshing={pages.isRefreshing}
      onRefresh={pages.refresh}
      header={
        first && (
          <View style={styles.summary}>
            <IconTile icon="calendar-outline" size={38} iconSize={20} />
            <View style={styles.texts}>
              <Text size={14.5} weight="800">
                {`${items.length} upcoming ${items.length === 1 ? 'release' : 'releases'}`}
              </Text>
              <Text variant="caption" size={12} color="gray">
                {`Next up ${relativeDateLabel(first.dateISO, now).toLowerCase()}`}
              </Text>
            </View>
            <ViewToggle activeColor="primary" value={view} onChange={onView} />
          </View>
        )
      }
      empty={pages.isRefreshing ? null : empty}
    />
  );
}

const styles = StyleSheet.create({
  summary: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  texts: { flex: 1, gap: 1 },
  day: { marginTop: spacing.xs, letterSpacing: 0.6 },
});
