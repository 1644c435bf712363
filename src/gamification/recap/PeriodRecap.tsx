import type { ComponentProps } from 'react';
import { StyleSheet, View } from 'react-native';

import { useFocusLoad } from '@/core/loading/useFocusLoad';
import { settings } from '@/core/settings';
import { useTranslation } from '@/i18n/useTranslation';
import { Icon } from '@/ui/Icon';
import { Card } from '@/ui/list/Card';
import { Poster } from '@/ui/pictures/Poster';
import { SectionHeader } from '@/ui/screen/SectionHeader';
import { EmptyState } from '@/ui/states/EmptyState';
import { Spinner } from '@/ui/states/Spinner';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';

import {
  formatRecapDuration,
  getMyRecap,
  periodLabel,
  type RecapKind,
  type TopTitle,
} from './recaps';

const FIGURES = [
  { icon: 'film-outline', field: 'moviesWatched', label: 'recap.stats.movies' },
  { icon: 'tv-outline', field: 'episodesWatched', label: 'recap.stats.episodes' },
  { icon: 'calendar-outline', field: 'activeDays', label: 'recap.stats.activeDays' },
  { icon: 'albums-outline', field: 'titlesCount', label: 'recap.stats.titles' },
] as const;

/** Isolated, so that "2h 5m" keeps its order inside a Persian line. */
function durationIn(language: string, minutes: number): string {
  const duration = formatRecapDuration(minutes);
  return language === 'fa' ? `\u2066${duration}\u2069` : duration;
}

/** The totals and the most watched titles of one period. */
export function PeriodRecap({ kind, period }: { kind: RecapKind; period: string }) {
  const { t, language } = useTranslation();
  const {
    data: recap,
    isLoading,
    error,
    reload,
  } = useFocusLoad(() => getMyRecap(kind, period), {
    tag: '[recap] load failed:',
    key: [kind, period],
  });

  if (isLoading) return <Spinner size="large" style={styles.spinner} />;
  if (!recap?.available) {
    const retry = error ? { label: t('common.retry'), onPress: reload } : undefined;
    return (
      <NoticeCard message={recap?.lockedReason || error || t('recap.unavailable')} action={retry} />
    );
  }
  return (
    <>
      <View style={styles.lines}>
        <Text variant="title" heading={2}>
          {periodLabel({ period, label: recap.label }, language)}
        </Text>
        <Text size={15} weight="700" color="primary">
          {t('recap.watched', { duration: durationIn(language, recap.totalMinutes) })}
        </Text>
      </View>
      <View style={styles.figures}>
        {FIGURES.map(({ icon, field, label }) => (
          <Card key={field} accessible style={styles.figure}>
            <Icon name={icon} color="primary" />
            <Text variant="title">{recap[field]}</Text>
            <Text variant="caption" color="gray">
              {t(label)}
            </Text>
          </Card>
        ))}
      </View>
      {recap.topTitles.length === 0 ? (
        <NoticeCard message={t('recap.emptyPeriod')} />
      ) : (
        <View>
          <SectionHeader title={t('recap.mostWatched')} />
          {recap.topTitles.map((title) => (
            <TopTitleRow key={`${title.media_type}:${title.tmdb_id}`} top={title} />
          ))}
        </View>
      )}
    </>
  );
}

function TopTitleRow({ top }: { top: TopTitle }) {
  const { t, language } = useTranslation();
  const facts = [
    t(top.media_type === 'movie' ? 'recap.media.movie' : 'recap.media.tv'),
    `${top.watch_count} ${t('recap.watch', { count: top.watch_count })}`,
    durationIn(language, top.minutes),
  ];
  return (
    <View accessible style={styles.row}>
      <Poster
        uri={top.poster_path && `${settings.tmdbImageBaseUrl}/t/p/w185${top.poster_path}`}
        width={48}
        height={72}
        radius={8}
      />
      <View style={[styles.lines, styles.rowTexts]}>
        <Text size={14} weight="700" numberOfLines={2}>
          {top.title || t('recap.untitled')}
        </Text>
        <Text variant="caption" color="gray">
          {facts.join(' · ')}
        </Text>
      </View>
    </View>
  );
}

/** Stands in place of a recap and says why. */
export function NoticeCard(props: ComponentProps<typeof EmptyState>) {
  return (
    <Card>
      <EmptyState iconSize={32} {...props} style={styles.notice} />
    </Card>
  );
}

const styles = StyleSheet.create({
  spinner: { marginTop: 48 },
  notice: { paddingTop: spacing.lg, paddingBottom: spacing.lg, paddingHorizontal: 0 },
  lines: { gap: spacing.xs },
  figures: { flexDirection: 'row', flexWrap: 'wrap', gap: 10 },
  figure: { flexGrow: 1, flexBasis: '40%', alignItems: 'flex-start', gap: 2, padding: 14 },
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.md, marginBottom: spacing.md },
  rowTexts: { flex: 1 },
});
