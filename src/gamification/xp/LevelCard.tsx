import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';

import { CHEVRON_FORWARD } from '@/i18n/directionIcons';
import { useTranslation } from '@/i18n/useTranslation';
import { Button } from '@/ui/controls/Button';
import { Icon } from '@/ui/Icon';
import { Card } from '@/ui/list/Card';
import { ProgressBar } from '@/ui/states/ProgressBar';
import { Spinner } from '@/ui/states/Spinner';
import { Text } from '@/ui/Text';
import { radius, spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import {
  buildLevelCardState,
  type LevelCardState,
  type LevelConfigRow,
  type LevelJourneyNode,
  type PartialXpProgress,
} from './levels';
import { formatXp } from './xpRules';

type Props = {
  /** When given, it is shown whatever `loading` and `error` say. */
  progress?: PartialXpProgress | null;
  levels?: LevelConfigRow[];
  loading?: boolean;
  error?: boolean;
  onPressHistory?: (() => void) | null;
  style?: StyleProp<ViewStyle>;
};

/** The member's level, the way to the next one and its neighbours. */
export function LevelCard({ progress, levels, loading, error, onPressHistory, style }: Props) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);

  if (!progress && loading) {
    return (
      <Card style={style}>
        <Spinner label={t('profile.levelCard.loadingAria')} style={styles.loading} />
      </Card>
    );
  }
  if (!progress && error) {
    return (
      <Card style={style}>
        <Text
          size={13}
          weight="600"
          color="gray"
          align="center"
          accessibilityLabel={t('profile.levelCard.unavailableAria')}
        >
          {t('profile.levelCard.unavailable')}
        </Text>
      </Card>
    );
  }
  // The link stands outside the summary, or a screen reader could not reach it.
  return (
    <Card style={style}>
      <LevelSummary
        state={buildLevelCardState({ progress, levels, journeyBefore: 2, journeyAfter: 2 })}
      />
      {onPressHistory && (
        <Button
          variant="link"
          label={t('profile.levelCard.viewXpHistory')}
          icon={<Icon name={CHEVRON_FORWARD} size={14} color="primary" />}
          onPress={onPressHistory}
          style={styles.link}
          labelStyle={styles.linkLabel}
        />
      )}
    </Card>
  );
}

function LevelSummary({ state }: { state: LevelCardState }) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const { level, title, journey, next_level: next } = state;
  const percent = next === null ? 100 : Math.round(state.progress_pct * 100);
  const total = formatXp(state.total_xp);
  const missing = formatXp(state.xp_to_next_level);
  const outlook =
    next === null
      ? t('profile.levelCard.highestReached')
      : t('profile.levelCard.percentToNext', { percent, next, xp: missing });

  return (
    <View
      accessible
      accessibilityRole="summary"
      aria-label={`${t('profile.levelCard.a11yBase', { level, title, xp: total })} ${outlook}`}
    >
      <View style={styles.header}>
        <View style={styles.levelBlock}>
          <Text size={10} weight="700" color="gray" style={styles.kicker}>
            {t('profile.levelCard.levelKicker')}
          </Text>
          <Text size={32} weight="800">
            {level}
          </Text>
        </View>
        <View style={styles.headerTexts}>
          <View style={styles.titleRow}>
            <Text size={20} weight="800" numberOfLines={1}>
              {title}
            </Text>
            <View style={styles.brand}>
              <Icon name="star" size={10} color="primary" />
              <Text size={9} weight="800" color="primary" style={styles.brandLabel}>
                {t('profile.levelCard.vondrel')}
              </Text>
            </View>
          </View>
          <Text size={16} weight="800" color="primary" latin>{`${total} XP`}</Text>
        </View>
      </View>
      <ProgressBar progress={percent / 100} />
      <Text size={12} weight="600" color="gray" style={styles.remaining}>
        {next === null
          ? t('profile.levelCard.maxLevel')
          : t('profile.levelCard.xpToNext', { xp: missing, level: next })}
      </Text>
      <Text size={11} weight="700" color="gray" style={styles.journeyHeading}>
        {t('profile.levelCard.journey')}
      </Text>
      <View aria-hidden style={styles.row}>
        {journey.map((node, index) => (
          <JourneyNode
            key={node.level}
            node={node}
            isFirst={index === 0}
            isLast={index === journey.length - 1}
            prevActive={index > 0 && node.status !== 'upcoming'}
          />
        ))}
      </View>
    </View>
  );
}

type NodeProps = { node: LevelJourneyNode; isFirst: boolean; isLast: boolean; prevActive: boolean };

function JourneyNode({ node: { level, status }, isFirst, isLast, prevActive }: NodeProps) {
  const styles = useStyles(getStyles);
  const rail = (isOpen: boolean, isActive: boolean) => [
    styles.rail,
    !isOpen && (isActive ? styles.activeRail : styles.idleRail),
  ];
  return (
    <View style={styles.node}>
      <View style={[styles.row, styles.track]}>
        <View style={rail(isFirst, prevActive)} />
        <View style={[styles.dot, styles[status]]}>
          {status === 'completed' && <Icon name="checkmark" size={11} color="onPrimary" />}
        </View>
        <View style={rail(isLast, status === 'completed')} />
      </View>
      <Text
        size={12}
        weight={status === 'current' ? '800' : '700'}
        color={status === 'current' ? 'primary' : 'gray'}
        align="center"
        numberOfLines={1}
        style={status === 'upcoming' && styles.faded}
      >
        {level}
      </Text>
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    loading: { minHeight: 120 },
    row: { flexDirection: 'row', alignItems: 'center' },
    header: { flexDirection: 'row', alignItems: 'center', gap: spacing.md, marginBottom: 14 },
    levelBlock: {
      width: 72,
      alignItems: 'center',
      paddingVertical: spacing.sm,
      borderWidth: StyleSheet.hairlineWidth,
      borderColor: colors.border,
      borderRadius: radius.md,
      backgroundColor: colors.bg,
    },
    kicker: { letterSpacing: 1.2 },
    headerTexts: { flex: 1, gap: spacing.xs },
    titleRow: {
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignItems: 'center',
      columnGap: spacing.sm,
    },
    brand: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 3,
      paddingHorizontal: 7,
      paddingVertical: 2,
      borderWidth: StyleSheet.hairlineWidth,
      borderColor: colors.primary,
      borderRadius: radius.pill,
    },
    brandLabel: { letterSpacing: 0.6 },
    remaining: { marginTop: spacing.sm },
    journeyHeading: {
      marginTop: spacing.lg,
      marginBottom: 10,
      letterSpacing: 0.4,
      textTransform: 'uppercase',
    },
    node: { flex: 1, gap: spacing.sm },
    track: { height: 22 },
    rail: { flex: 1, minWidth: 4, height: 2 },
    activeRail: { backgroundColor: colors.primary },
    idleRail: { backgroundColor: colors.border },
    dot: {
      width: 16,
      height: 16,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: radius.pill,
    },
    completed: { backgroundColor: colors.primary },
    current: {
      width: 22,
      height: 22,
      borderWidth: 2,
      borderColor: colors.ink,
      backgroundColor: colors.primary,
    },
    upcoming: { borderWidth: 1.5, borderColor: colors.border },
    faded: { opacity: 0.75 },
    link: { alignSelf: 'flex-end', flexDirection: 'row-reverse', gap: 2, marginTop: 14 },
    linkLabel: { fontSize: 13, fontWeight: '700' },
  });
