/*
 * Displays the platform's statistics to admins as groups of figure cards and a ranking of the most
 * viewed content. The screen loads everything in one request after the admin check, metricsOf
 * arranges the figures into groups, and Figures draws each group as a rail or as tiles. The
 * ranking shows one of three lists, chosen by a tab that the screen remembers. Missing growth
 * values come through as null and simply leave out their note.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { AdminFrame, StatusLine, useAdminAccess, useErrorLine } from '@/admin/AdminFrame';
import { posterUrl } from '@/catalog/images';
import { useFocusLoad } from '@/core/loading/useFocusLoad';
import { twoDigits } from '@/core/values/twoDigits';
import { Chip } from '@/ui/controls/Chip';
import { Icon } from '@/ui/Icon';
import type { IconName } from '@/ui/iconName';
import { Card } from '@/ui/list/Card';
import { Rail } from '@/ui/list/Rail';
import { IconTile } from '@/ui/pictures/IconTile';
import { Poster } from '@/ui/pictures/Poster';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';

import {
  fetchPlatformStats,
  formatCount,
  formatDecimal,
  formatGrowthDelta,
  formatGrowthPct,
  PLATFORM_OVERVIEW_SUBTITLE,
  type PlatformStats,
  type TopContent,
  type TopContentEntry,
} from './platformStats';

/** A figure; a text is shown as it is. The note is its growth or share. */
type Metric = [icon: IconName, label: string, value: number | string, note?: string | null];

/**
 * The keys are those of TopContent. The labels also serve, in lower case, in the empty text: the
 * tv tab reads "No view data yet for series."
 */
const TOP_TABS = { movies: 'Movies', tv: 'Series', lists: 'Lists' };
/**
 * Used both as the label in metricsOf and as the test in MetricCard, so the wider card stays tied
 * to its metric when the wording changes.
 */
const LARGE_CARD = 'Active members · 30 days';

/**
 * Pairs each figure with its icon, label and optional note. Labels must be unique within a group,
 * since Figures uses them as React keys. The satisfies clause checks every entry as a Metric while
 * keeping the group names known for destructuring.
 */
function metricsOf(stats: PlatformStats) {
  const delta = formatGrowthDelta;
  const pct = formatGrowthPct;
  // Compared with null and not tested for truth, so a real share of 0 still reads "0% of members".
  const activeShare =
    stats.active_members_pct === null ? null : `${stats.active_members_pct}% of members`;
  // prettier-ignore
  return {
    community: [
      ['person-outline', 'Members', stats.members, delta(stats.members_growth_30d)],
      ['people-outline', LARGE_CARD, stats.active_members_30d, activeShare],
      ['person-add-outline', 'New members · 30 days', stats.new_members_30d, pct(stats.new_members_growth_pct)],
      ['return-down-back-outline', 'Returning members · 30 days', stats.returning_members_30d],
    ],
    content: [
      ['tv-outline', 'Series tracked', stats.series_tracked, delta(stats.series_tracked_growth_30d)],
      ['film-outline', 'Movies tracked', stats.movies_tracked, delta(stats.movies_tracked_growth_30d)],
      ['list-outline', 'Lists created', stats.lists_created, delta(stats.lists_created_growth_30d)],
      ['bookmark-outline', 'Watchlist additions', stats.watchlist_additions, delta(stats.watchlist_additions_growth_30d)],
      ['heart-outline', 'Lists followed', stats.lists_followed],
      ['person-add-outline', 'Users followed', stats.users_followed],
    ],
    totals: [
      ['star-outline', 'Votes cast', stats.votes],
      ['chatbubble-outline', 'Comments', stats.comments],
      ['create-outline', 'Reviews', stats.reviews],
    ],
    recent: [
      ['star-half-outline', 'Ratings / votes · 30 days', stats.votes_30d],
      ['chatbubbles-outline', 'Comments · 30 days', stats.comments_30d],
      ['create-outline', 'Reviews · 30 days', stats.reviews_30d],
      ['bookmark-outline', 'Watchlist actions · 30 days', stats.watchlist_actions_30d],
    ],
    traffic: [
      ['eye-outline', 'Page views · today', stats.page_views_today],
      ['eye-outline', 'Page views · 7 days', stats.page_views_week, pct(stats.page_views_week_growth_pct)],
      ['eye-outline', 'Page views · 30 days', stats.page_views_month, pct(stats.page_views_month_growth_pct)],
      ['person-outline', 'Unique visitors · 30 days', stats.unique_visitors_30d, pct(stats.unique_visitors_growth_pct)],
      ['pulse-outline', 'Sessions · 30 days', stats.sessions_30d, pct(stats.sessions_growth_pct)],
      ['analytics-outline', 'Avg. pages / session', formatDecimal(stats.avg_pages_per_session), pct(stats.avg_pages_per_session_growth_pct)],
    ],
  } satisfies Record<string, Metric[]>;
}

export function AdminPlatformStatsScreen() {
  const access = useAdminAccess();
  const error = useErrorLine();
  // Held here and not in the section, because the frame replaces its content with a spinner while
  // loading. The chosen tab survives that.
  const [tab, setTab] = useState<keyof TopContent>('movies');
  // Runs only for a confirmed admin. A successful load clears the error line, and a failed one
  // fills it.
  const load = useFocusLoad(fetchPlatformStats, {
    enabled: access.isAdmin,
    tag: '[AdminPlatformStats] load failed:',
    onLoad: error.clear,
    onError: error.showOr("Couldn't load platform overview"),
  });
  // After a failed load the figures are hidden even if older data is still held, so the error line
  // does not stand above outdated numbers.
  const stats = load.error ? null : load.data;
  return (
    <AdminFrame title="Platform Overview" access={access} load={load}>
      <Text color="gray" align="center">
        {PLATFORM_OVERVIEW_SUBTITLE}
      </Text>
      <StatusLine text={error.text} color="danger" />
      {stats && <Figures stats={stats} />}
      {stats && <TopContentSection content={stats.top_content} tab={tab} onTab={setTab} />}
    </AdminFrame>
  );
}

/**
 * Expects loaded statistics; the screen does not render it before they exist.
 */
function Figures({ stats }: { stats: PlatformStats }) {
  const { community, content, totals, recent, traffic } = metricsOf(stats);
  // Growth for the three totals, whose cards carry no note of their own. Entries without a growth
  // text are filtered out, so if only votes grew, a single line appears below the tiles.
  const hints = Object.entries({
    Votes: formatGrowthDelta(stats.votes_growth_30d),
    Comments: formatGrowthDelta(stats.comments_growth_30d),
    Reviews: formatGrowthDelta(stats.reviews_growth_30d),
  }).filter(([, growth]) => growth);
  // The style sets how a card sits in its group: a fixed width in a rail, or a flexible share
  // among tiles. The label at index 1 is the key.
  const cards = (metrics: Metric[], style: object) =>
    metrics.map((metric) => <MetricCard key={metric[1]} metric={metric} style={style} />);
  return (
    <>
      <StatsSectionTitle icon="people-outline" title="COMMUNITY" />
      <Rail style={styles.rail}>{cards(community, styles.railCard)}</Rail>
      <StatsSectionTitle icon="film-outline" title="CONTENT" />
      <Rail style={styles.rail}>{cards(content, styles.railCard)}</Rail>
      <StatsSectionTitle icon="flash-outline" title="ACTIVITY" />
      <View style={styles.tiles}>{cards(totals, styles.fill)}</View>
      <View style={styles.tiles}>{cards(recent, styles.compactTile)}</View>
      {hints.map(([name, growth]) => (
        <Text key={name} variant="caption" color="primary">{`${name} ${growth}`}</Text>
      ))}
      <StatsSectionTitle icon="bar-chart-outline" title="TRAFFIC & ENGAGEMENT" />
      <Rail style={styles.rail}>{cards(traffic, styles.railCard)}</Rail>
    </>
  );
}

/**
 * The parent owns the selected tab, so the section only reports a press through onTab.
 */
type TopProps = {
  content: TopContent;
  tab: keyof TopContent;
  onTab: (tab: keyof TopContent) => void;
};

/**
 * Draws the chosen list in the order it has in the data, and the rank is the position plus one.
 * The rows hold no state, so the index is enough as their key. Dividers are switched off for an
 * empty list, where the card holds only a sentence.
 */
function TopContentSection({ content, tab, onTab }: TopProps) {
  return (
    <>
      <StatsSectionTitle icon="flame-outline" title="TOP CONTENT" />
      <View style={styles.tiles} role="tablist">
        {(['movies', 'tv', 'lists'] as const).map((key) => (
          <Chip
            key={key}
            label={TOP_TABS[key]}
            variant="tinted"
            selected={key === tab}
            accessibilityRole="tab"
            onPress={() => onTab(key)}
          />
        ))}
      </View>
      <Card divided={content[tab].length > 0}>
        {content[tab].map((item, index) => (
          <TopContentRow key={index} rank={index + 1} item={item} />
        ))}
        {content[tab].length === 0 && (
          <Text color="gray">{`No view data yet for ${TOP_TABS[tab].toLowerCase()}.`}</Text>
        )}
      </Card>
    </>
  );
}

/**
 * The title is marked as a level 2 heading, so screen readers can move between the groups.
 */
function StatsSectionTitle({ icon, title }: { icon: IconName; title: string }) {
  return (
    <View style={styles.section}>
      <IconTile round icon={icon} size={26} iconSize={14} />
      <Text color="primary" weight="800" size={12} heading={2} latin style={styles.spaced}>
        {title}
      </Text>
    </View>
  );
}

/**
 * A number is formatted as a count, while a string, such as the average pages per session, is
 * shown unchanged because it is already formatted. An empty or null note adds no line.
 */
function MetricCard({
  metric: [icon, label, value, note],
  style,
}: {
  metric: Metric;
  style: object;
}) {
  // Recognized by its label. The larger width comes last in the style array, so it overrides the
  // width of 140 that the rail passes in.
  const large = label === LARGE_CARD;
  return (
    <Card accessible style={[styles.metric, style, large && styles.largeCard]}>
      <IconTile round icon={icon} iconSize={large ? 18 : 16} />
      <Text variant="title" size={large ? 26 : 22}>
        {typeof value === 'string' ? value : formatCount(value)}
      </Text>
      <Text variant="caption" color="gray" numberOfLines={2}>
        {label}
      </Text>
      {!!note && (
        <Text variant="caption" color="primary" numberOfLines={1} latin>
          {note}
        </Text>
      )}
    </Card>
  );
}

/**
 * Marked accessible so that rank, title and views are read as one element. The title takes the
 * free width and is cut to one line, which keeps the view count at the end of the row.
 */
function TopContentRow({ rank, item }: { rank: number; item: TopContentEntry }) {
  return (
    <View accessible style={styles.topRow}>
      <Text color="primary" weight="800">
        {twoDigits(rank)}
      </Text>
      <Poster
        uri={posterUrl(item.poster_path, 'w92')}
        width={32}
        radius={6}
        fallback={<Icon name="image-outline" size={16} color="gray" />}
      />
      <Text weight="700" numberOfLines={1} style={styles.fill}>
        {item.title}
      </Text>
      <Text variant="caption" color="gray" latin>{`${formatCount(item.views)} views`}</Text>
    </View>
  );
}

/**
 * The rail's negative margin lets it reach past the content's side padding. Compact tiles start at
 * 40% and grow, so two fit in a row and a third would need 120%; the four recent figures therefore
 * form two rows.
 */
const styles = StyleSheet.create({
  fill: { flex: 1 },
  section: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm, marginTop: spacing.sm },
  spaced: { letterSpacing: 1 },
  rail: { marginHorizontal: -spacing.lg },
  tiles: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  metric: { alignItems: 'flex-start', gap: spacing.xs, padding: spacing.md },
  railCard: { width: 140 },
  largeCard: { width: 176 },
  compactTile: { flexBasis: '40%', flexGrow: 1 },
  topRow: { flexDirection: 'row', alignItems: 'center', gap: spacing.md, padding: spacing.md },
});
