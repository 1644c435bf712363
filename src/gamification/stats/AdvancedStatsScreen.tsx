import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { useFocusLoad } from '@/core/loading/useFocusLoad';
import { CHEVRON_BACK, CHEVRON_FORWARD } from '@/i18n/directionIcons';
import { useTranslation } from '@/i18n/useTranslation';
import { IconButton } from '@/ui/controls/IconButton';
import { SegmentedBar } from '@/ui/controls/SegmentedBar';
import { Icon } from '@/ui/Icon';
import type { IconName } from '@/ui/iconName';
import { Card } from '@/ui/list/Card';
import { ScrollPage } from '@/ui/list/List';
import { IconTile } from '@/ui/pictures/IconTile';
import { GoalHeader } from '@/ui/screen/GoalHeader';
import { Screen } from '@/ui/screen/Screen';
import { ErrorState } from '@/ui/states/ErrorState';
import { Spinner } from '@/ui/states/Spinner';
import { Text } from '@/ui/Text';
import { spacing, type ThemePalette, withAlpha } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import type { Insight, StatsCompare, StatsPeriod } from './statsRules';
import { getAdvancedWatchStats } from './watchStats';
import { WatchStatsBarChart } from './WatchStatsBarChart';
import { WatchStatsLineChart } from './WatchStatsLineChart';

const SEGMENTS = ['week', 'month', 'compare'] as const;
type Segment = (typeof SEGMENTS)[number];

const signedPercent = (pct: number) => `${pct >= 0 ? '+' : ''}${pct}%`;

/** Watched episodes by week and by month, and three months side by side. */
export function AdvancedStatsScreen() {
  const { t, language } = useTranslation();
  const styles = useStyles(getStyles);
  const [segment, setSegment] = useState<Segment>('week');
  const [offsets, setOffsets] = useState({ weekOffset: 0, monthOffset: 0 });
  const stats = useFocusLoad(() => getAdvancedWatchStats({ ...offsets, t, language }), {
    tag: '[watchStats] watch_log query failed:',
    key: [offsets, language],
    keepPrevious: true,
  });
  const view = stats.data?.[segment];

  function step(periods: 1 | -1) {
    const offset = segment === 'week' ? 'weekOffset' : 'monthOffset';
    setOffsets((shown) => ({ ...shown, [offset]: Math.min(0, shown[offset] + periods) }));
  }

  return (
    <Screen>
      <GoalHeader title={t('stats.title')} />
      {stats.isLoading ? (
        <Spinner label={t('stats.loading')} style={styles.spinner} />
      ) : !view ? (
        <ErrorState message={t('stats.loadError')} onRetry={stats.reload} />
      ) : (
        <ScrollPage showsVerticalScrollIndicator={false} contentContainerStyle={styles.page}>
          {stats.error ? (
            <ErrorState inline message={t('stats.loadError')} onRetry={stats.reload} />
          ) : (
            <Text color="gray" align="center">
              {t('stats.lede')}
            </Text>
          )}
          {'lines' in view ? (
            <SummaryCard
              icon="analytics-outline"
              label={t('stats.monthlyComparison')}
              value={signedPercent(view.comparePct)}
              caption={view.dateRangeLabel}
            />
          ) : (
            <SummaryCard
              icon="bar-chart"
              label={t('stats.episodesWatched')}
              value={view.total.toLocaleString()}
              caption={view.periodLabel}
            />
          )}
          <WatchStatsSegmentedControl value={segment} onChange={setSegment} />
          <View style={styles.row}>
            <IconButton
              icon={CHEVRON_BACK}
              iconSize={18}
              background="card"
              label={t('stats.prevPeriod')}
              repeatable
              onPress={() => step(-1)}
            />
            <Text
              heading={2}
              size={14}
              weight="700"
              align="center"
              aria-live="polite"
              style={styles.fill}
            >
              {view.dateRangeLabel}
            </Text>
            <IconButton
              icon={CHEVRON_FORWARD}
              iconSize={18}
              background="card"
              color={view.canGoForward ? 'ink' : 'gray'}
              label={t('stats.nextPeriod')}
              repeatable
              disabled={!view.canGoForward}
              onPress={() => step(1)}
            />
          </View>
          {'lines' in view ? <CompareCharts compare={view} /> : <PeriodCharts period={view} />}
          <InsightCard insight={view.insight} />
        </ScrollPage>
      )}
    </Screen>
  );
}

function WatchStatsSegmentedControl(props: { value: Segment; onChange: (key: Segment) => void }) {
  const { t } = useTranslation();
  const segments = SEGMENTS.map((key) => ({ key, label: t(`stats.segments.${key}`) }));
  return (
    <SegmentedBar
      {...props}
      variant="boxes"
      height={40}
      label={t('stats.rangeAria')}
      segments={segments}
    />
  );
}

type SummaryProps = { icon: IconName; label: string; value: string; caption: string };

function SummaryCard({ icon, label, value, caption }: SummaryProps) {
  const styles = useStyles(getStyles);
  return (
    <Card accessible style={styles.row}>
      <IconTile icon={icon} size={52} iconSize={24} />
      <View style={styles.fill}>
        <Text variant="caption" color="gray">
          {label}
        </Text>
        <Text latin size={30} weight="800">
          {value}
        </Text>
        <Text variant="caption" color="primary">
          {caption}
        </Text>
      </View>
    </Card>
  );
}

function PeriodCharts({ period }: { period: StatsPeriod }) {
  const styles = useStyles(getStyles);
  return (
    <>
      <Card>
        <WatchStatsBarChart data={period.chartData} />
      </Card>
      <View style={styles.comparisons}>
        {period.comparisons.map(({ label, value, highlight }) => (
          <Card key={label} accessible style={[styles.comparison, highlight && styles.highlight]}>
            <Text variant="caption" color="gray" align="center">
              {label}
            </Text>
            <Text variant="title" color={highlight ? 'primary' : 'ink'}>
              {value}
            </Text>
          </Card>
        ))}
      </View>
    </>
  );
}

function CompareCharts({ compare }: { compare: StatsCompare }) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  return (
    <>
      <Card>
        <WatchStatsLineChart lines={compare.lines} />
      </Card>
      <Card accessible style={styles.texts}>
        <Text variant="caption" color="gray">
          {t('stats.comparedToLastMonth')}
        </Text>
        <Text latin variant="title" color="primary">
          {signedPercent(compare.comparePct)}
        </Text>
        <Text>{compare.compareMessage}</Text>
      </Card>
    </>
  );
}

function InsightCard({ insight }: { insight: Insight }) {
  const styles = useStyles(getStyles);
  return (
    <Card style={styles.row}>
      <Icon name="sparkles-outline" size={16} color="primary" />
      <View style={[styles.fill, styles.texts]}>
        <Text weight="800">{insight.title}</Text>
        <Text size={12.5} color="gray" style={styles.insightBody}>
          {insight.body}
        </Text>
      </View>
    </Card>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    spinner: { marginTop: 40 },
    page: { gap: spacing.md },
    row: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
    fill: { flex: 1 },
    texts: { gap: spacing.xs },
    comparisons: { flexDirection: 'row', gap: spacing.sm },
    comparison: { flex: 1, alignItems: 'center', gap: spacing.xs, paddingHorizontal: spacing.xs },
    highlight: {
      borderColor: colors.primary,
      boxShadow: `0 0 12px ${withAlpha(colors.primary, 0.25)}`,
    },
    insightBody: { lineHeight: 18 },
  });
