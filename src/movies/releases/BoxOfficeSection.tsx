import { Fragment } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';

import { type BoxOfficeEntry, formatGross } from '@/catalog/releases/boxOffice';
import { useTranslation } from '@/i18n/useTranslation';
import { shortDate } from '@/movies/cards/filmLabels';
import type { SegmentLayout } from '@/movies/segments';
import { Chip } from '@/ui/controls/Chip';
import { OptionRow } from '@/ui/controls/OptionRow';
import { NO_FIGURE } from '@/ui/formatCompact';
import { Icon } from '@/ui/Icon';
import { useShortLines } from '@/ui/largeText';
import { Card } from '@/ui/list/Card';
import { StaggerItem } from '@/ui/motion/StaggerItem';
import { SectionHeader } from '@/ui/screen/SectionHeader';
import { EmptyState } from '@/ui/states/EmptyState';
import { ErrorState } from '@/ui/states/ErrorState';
import { Spinner } from '@/ui/states/Spinner';
import { Text } from '@/ui/Text';
import { spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import { BoxOfficeRow } from './BoxOfficeRow';
import type { ReleaseActions } from './useReleaseActions';
import { type BoxOffice, isSamePeriod } from './useReleaseLists';

export type BoxOfficeProps = Pick<SegmentLayout, 'seen'> & {
  boxOffice: BoxOffice;
  actions: ReleaseActions;
  onOpenMenu: (entry: BoxOfficeEntry) => void;
};

const BAR_SHARES = [0.35, 0.5, 0.68, 0.85, 1];

/** One week's figures, the period picker and the chart. */
export function BoxOfficeSection({ boxOffice, actions, onOpenMenu, seen }: BoxOfficeProps) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const { rows, isLoading, error } = boxOffice;
  return (
    <>
      <BoxOfficeHero boxOffice={boxOffice} />
      <PeriodPicker boxOffice={boxOffice} />
      {!rows.length && isLoading && <Spinner style={styles.loading} />}
      {!rows.length &&
        !isLoading &&
        (error === null ? (
          <EmptyState message={t('moviesLibrary.theaters.noBoxOfficeData')} style={styles.empty} />
        ) : (
          <ErrorState message={error} onRetry={boxOffice.refresh} style={styles.empty} />
        ))}
      {rows.map((entry, index) => {
        // The entry knows the film's id even when the backend has no record of the film.
        const film = { ...entry.movies, tmdb_id: entry.tmdb_id };
        return (
          <StaggerItem key={entry.tmdb_id} id={entry.tmdb_id} index={index} seen={seen}>
            <BoxOfficeRow
              row={entry}
              plan={actions.planOf(film)}
              onOpen={() => actions.openFilm(film)}
              onOpenMenu={() => onOpenMenu(entry)}
            />
          </StaggerItem>
        );
      })}
    </>
  );
}

function BoxOfficeHero({ boxOffice: { period, stats } }: { boxOffice: BoxOffice }) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  // The total would break in two beside the globe.
  const hasRoom = !useShortLines();
  const figures = [
    ['newReleases', stats?.newReleases],
    ['inTheaters', stats?.inTheaters],
    ['avgOpening', formatGross(stats?.avgOpening)],
  ] as const;
  return (
    <Card style={styles.hero}>
      <View style={styles.row}>
        <View accessible style={styles.fill}>
          <Text variant="caption" size={12} color="gray">
            {period
              ? t('moviesLibrary.theaters.boxOfficeWeek', period)
              : t('moviesLibrary.theaters.boxOffice')}
          </Text>
          <Text size={32} weight="800" color="primary">
            {formatGross(stats?.totalWorldwide) ?? NO_FIGURE}
          </Text>
          <Text variant="caption" color="gray">
            {t('moviesLibrary.theaters.total')}
          </Text>
        </View>
        {hasRoom && <Icon name="globe-outline" size={44} color="border" />}
        <View style={styles.bars}>
          {BAR_SHARES.map((share) => (
            <View key={share} style={[styles.bar, { height: 60 * share, opacity: share }]} />
          ))}
        </View>
      </View>
      <View style={styles.row}>
        {figures.map(([name, value], index) => (
          <Fragment key={name}>
            {index > 0 && <View style={styles.divider} />}
            <View accessible style={styles.fill}>
              <Text size={16} weight="800" align="center">
                {value ?? NO_FIGURE}
              </Text>
              <Text variant="caption" color="gray" align="center">
                {t(`moviesLibrary.theaters.${name}`)}
              </Text>
            </View>
          </Fragment>
        ))}
      </View>
      {!!stats?.updatedAt && (
        <View style={styles.row}>
          <Icon name="information-circle-outline" size={14} color="gray" />
          <Text variant="caption" color="gray">
            {t('moviesLibrary.theaters.updated', { date: shortDate(new Date(stats.updatedAt)) })}
          </Text>
        </View>
      )}
    </Card>
  );
}

function PeriodPicker({ boxOffice }: { boxOffice: BoxOffice }) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const { periods, period, openList } = boxOffice;
  const isYears = openList === 'year';
  const weekLabel = (week: number) => t('moviesLibrary.theaters.weekNumber', { week });
  // A year stands for its newest week, which the periods list first.
  const choices = isYears
    ? periods.filter(({ year }, index) => year !== periods[index - 1]?.year)
    : periods.filter(({ year }) => year === period?.year);

  const button = (list: 'year' | 'week', label: string | undefined, name: string) => (
    <Chip
      label={label ?? t(`moviesLibrary.theaters.${list}`)}
      accessibilityLabel={label ? `${name}: ${label}` : name}
      accessibilityState={{ expanded: openList === list }}
      trailing={
        <Icon name={openList === list ? 'chevron-up' : 'chevron-down'} size={13} color="gray" />
      }
      onPress={() => boxOffice.toggleList(list)}
    />
  );
  return (
    <>
      <SectionHeader title={t('moviesLibrary.theaters.topBoxOffice')} style={styles.section}>
        {button('year', period && String(period.year), t('moviesLibrary.theaters.changeYear'))}
        {button('week', period && weekLabel(period.week), t('moviesLibrary.theaters.changeWeek'))}
      </SectionHeader>
      {openList && choices.length > 0 && (
        <Card style={styles.list}>
          <ScrollView nestedScrollEnabled>
            {choices.map((choice) => (
              <OptionRow
                key={`${choice.year}-${choice.week}`}
                label={isYears ? String(choice.year) : weekLabel(choice.week)}
                selected={isYears ? choice.year === period?.year : isSamePeriod(choice, period)}
                onPress={() => boxOffice.choose(choice)}
                style={styles.option}
              />
            ))}
          </ScrollView>
        </Card>
      )}
    </>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    hero: { gap: spacing.md },
    row: { flexDirection: 'row', alignItems: 'center', gap: 6 },
    fill: { flex: 1 },
    bars: { flexDirection: 'row', alignItems: 'flex-end', gap: spacing.xs },
    bar: { width: 8, borderRadius: 3, backgroundColor: colors.primary },
    divider: { width: 1, height: 28, backgroundColor: colors.border },
    section: { marginTop: spacing.xs, marginBottom: 0 },
    list: { maxHeight: 260, padding: spacing.xs },
    option: { minHeight: 44, paddingVertical: 0, borderWidth: 0 },
    empty: { paddingTop: spacing.xl, paddingBottom: spacing.xl },
    // Keeps the calendar below the screen: the chart would push it away from under a tap.
    loading: { height: 480 },
  });
