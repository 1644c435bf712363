/*
 * Renders the badge page: a summary with a progress ring, a tab bar and badge tiles in sections.
 * useFocusLoad runs loadBadges, which stores due badges or falls back to what can be read. The
 * states then pass through sectionsOf, which filters them by tab and puts them into the member's
 * language. The overlay becomes active only after a load without a failure, and its own end
 * switches it off again. The summary counts all loaded states, so changing the tab does not move
 * its figures.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { errorMessage } from '@/core/backend/errorMessage';
import { useFocusLoad } from '@/core/loading/useFocusLoad';
import { logWarning } from '@/core/log';
import type { Translate } from '@/i18n/textKeys';
import { useTranslation } from '@/i18n/useTranslation';
import { SegmentedBar } from '@/ui/controls/SegmentedBar';
import { Card } from '@/ui/list/Card';
import { ScrollPage } from '@/ui/list/List';
import { IconTile } from '@/ui/pictures/IconTile';
import { StatRing } from '@/ui/rings/StatRing';
import { Screen } from '@/ui/screen/Screen';
import { ScreenHeader } from '@/ui/screen/ScreenHeader';
import { SectionHeader } from '@/ui/screen/SectionHeader';
import { EmptyState } from '@/ui/states/EmptyState';
import { ErrorState } from '@/ui/states/ErrorState';
import { Spinner } from '@/ui/states/Spinner';
import { Text } from '@/ui/Text';
import { spacing, type ThemePalette } from '@/ui/theme/theme';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { useStyles } from '@/ui/theme/useStyles';

import { localizedBadge, localizedBadgeGroup } from './badgeLabels';
import { BadgeRewardOverlay } from './BadgeRewardOverlay';
import { type BadgeState, buildBadgeStates, groupBadgesByCategory } from './badgeRules';
import { evaluateAndUnlockBadges, fetchBadgeMetrics, fetchEarnedBadges } from './badgeService';
import { BadgeTile } from './BadgeTile';

/**
 * The order here is the order of the segments, and each key also forms part of translation keys. A
 * further tab needs its own texts and its own case in sectionsOf, where whatever is neither 'all'
 * nor 'earned' selects the locked badges.
 */
const TABS = ['all', 'earned', 'locked'] as const;

type Tab = (typeof TABS)[number];

/** Unlocks what is due. When only that fails, it returns what is stored, with the failure. */
async function loadBadges(): Promise<{ states: BadgeState[]; failure?: string }> {
  try {
    // The await has to stay inside the try: a promise returned without it would reject past the
    // catch and skip the fallback.
    return { states: (await evaluateAndUnlockBadges('organic')).badgeStates };
  } catch (error) {
    logWarning('[Badges] load failed:', error);
    // These reads have no catch of their own. If either rejects, so does loadBadges, and the
    // caller gets an error instead of states.
    const [metrics, rows] = await Promise.all([fetchBadgeMetrics(), fetchEarnedBadges()]);
    // Rows alone make a badge earned, so one whose target is reached but whose row could not be
    // stored appears here as locked with full progress.
    return { states: buildBadgeStates(metrics, rows), failure: errorMessage(error) };
  }
}

/**
 * For 'all' the sections are the catalogue's categories, and grouping has already dropped the
 * empty ones. The other tabs give a single section with the tab as its id, or none.
 */
function sectionsOf(t: Translate, states: BadgeState[], tab: Tab) {
  if (tab === 'all')
    return groupBadgesByCategory(states).map((group) => localizedBadgeGroup(t, group));
  // For 'locked' the right-hand side is false, so the comparison keeps the badges with earned
  // false; for 'earned' it is true and keeps the rest.
  const items = states
    .filter(({ earned }) => earned === (tab === 'earned'))
    .map((badge) => localizedBadge(t, badge));
  // No section at all, rather than one without items, is what makes the screen show its
  // EmptyState.
  if (items.length === 0) return [];
  return [
    {
      id: tab,
      title: t(`badges.${tab}BadgesTitle`),
      subtitle: t(`badges.${tab}BadgesSubtitle`),
      items,
    },
  ];
}

/** All badges with the member's progress. It celebrates only what others left in the queue. */
export function BadgesScreen() {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const [tab, setTab] = useState<Tab>('all');
  // Starts false so that the overlay stays inactive until a load has succeeded; a later successful
  // load sets it again after onDone has cleared it.
  const [playsQueue, setPlaysQueue] = useState(false);
  const { data, error, isRefreshing, refresh, reload } = useFocusLoad(loadBadges, {
    tag: '[Badges] load failed:',
    // Compared with undefined because an empty message still counts as a failure; the alert below
    // then falls back to a general text.
    onLoad: ({ failure }) => setPlaysQueue(failure === undefined),
  });

  // Before the first data, a null error means that loading goes on. Any other value brings the
  // error with a retry.
  if (!data) {
    return (
      <Screen>
        <ScreenHeader title={t('badges.title')} />
        {error === null ? (
          <Spinner fill size="large" />
        ) : (
          <ErrorState message={error} onRetry={reload} />
        )}
      </Screen>
    );
  }
  // Derived on each render from the loaded states, so switching tabs needs no new request.
  const sections = sectionsOf(t, data.states, tab);
  return (
    <Screen>
      <ScreenHeader title={t('badges.title')} />
      <SegmentedBar
        variant="underline"
        height={44}
        segments={TABS.map((key) => ({ key, label: t(`badges.tabs.${key}`) }))}
        value={tab}
        onChange={setTab}
        style={styles.tabs}
        selectedLabelStyle={styles.selectedTab}
      />
      <ScrollPage
        tabIndex={0}
        refreshing={isRefreshing}
        onRefresh={refresh}
        contentContainerStyle={styles.page}
      >
        <Summary
          earned={data.states.filter(({ earned }) => earned).length}
          total={data.states.length}
        />
        {data.failure !== undefined && (
          <Text role="alert" color="danger" align="center">
            {data.failure || t('badges.loadFailed')}
          </Text>
        )}
        {sections.map(({ id, title, subtitle, items }) => (
          <View key={id}>
            <SectionHeader title={title} subtitle={subtitle} />
            <View role="list" style={styles.grid}>
              {items.map((badge) => (
                <BadgeTile key={badge.id} badge={badge} />
              ))}
            </View>
          </View>
        ))}
        {sections.length === 0 && (
          <EmptyState icon="ribbon-outline" message={t('badges.emptyFilter')} />
        )}
        <Text variant="caption" color="gray" align="center">
          {t('badges.footerHint')}
        </Text>
      </ScrollPage>
      <BadgeRewardOverlay active={playsQueue} onDone={() => setPlaysQueue(false)} />
    </Screen>
  );
}

/**
 * The total is the length of the catalogue, because buildBadgeStates returns one state per
 * definition. It is therefore above zero, and the division for the ring has a defined result.
 */
function Summary({ earned, total }: { earned: number; total: number }) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  return (
    <Card accessible style={styles.summary}>
      <IconTile icon="ribbon" size={48} iconSize={24} />
      <View style={styles.summaryTexts}>
        <Text variant="caption" color="gray">
          {t('badges.progressEyebrow')}
        </Text>
        <Text variant="section">{t('badges.progressTitle', { earned, total })}</Text>
      </View>
      <ProgressRing progress={earned / total} />
    </Card>
  );
}

/**
 * Expects a fraction from 0 to 1 and rounds only the label: 5 of 18 badges give 0.277…, drawn as
 * such and written as 28%.
 */
function ProgressRing({ progress }: { progress: number }) {
  const { colors } = useTheme();
  return (
    <StatRing
      progress={progress}
      size={56}
      strokeWidth={5}
      color={colors.primary}
      trackColor={colors.border}
    >
      <Text size={12} weight="800" latin>{`${Math.round(progress * 100)}%`}</Text>
    </StatRing>
  );
}

/**
 * The flexible text column takes the width left between the icon and the ring. The column gap is a
 * percentage, so it scales with the width of the grid.
 */
const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    tabs: { marginHorizontal: spacing.lg },
    selectedTab: { color: colors.ink },
    page: { gap: spacing.xl, paddingTop: spacing.lg },
    summary: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: spacing.md,
    },
    summaryTexts: { flex: 1, gap: 2 },
    grid: { flexDirection: 'row', flexWrap: 'wrap', columnGap: '2.7%', rowGap: 10 },
  });
