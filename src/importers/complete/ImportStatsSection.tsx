import { StyleSheet, View } from 'react-native';

import { Icon } from '@/ui/Icon';
import type { IconName } from '@/ui/iconName';
import { Card } from '@/ui/list/Card';
import { DURATION, STAGGER } from '@/ui/motion/motion';
import { EnteringView } from '@/ui/motion/StaggerItem';
import { useCountUp } from '@/ui/motion/useCountUp';
import { IconTile } from '@/ui/pictures/IconTile';
import { Text } from '@/ui/Text';
import { darkColors, spacing } from '@/ui/theme/theme';

import { GOLD, IMPORT_COMPLETE_RADIUS } from './palette';
import type { ImportStatRow } from './statRows';

const METRIC_TONE: Record<ImportStatRow['tone'], { icon: IconName; tint: string }> = {
  added: { icon: 'add', tint: '#3DCB82' },
  updated: { icon: 'sync-outline', tint: '#3DCB82' },
  synced: { icon: 'calendar-outline', tint: '#4CA3FF' },
  existing: { icon: 'bookmark-outline', tint: '#8B7CFF' },
  unmatched: { icon: 'help', tint: '#E5484D' },
  merged: { icon: 'git-merge', tint: '#8E8E99' },
  lists: { icon: 'list-outline', tint: GOLD },
  comments: { icon: 'chatbubble-outline', tint: GOLD },
};

export function GoldHeading({ title, icon }: { title: string; icon?: IconName }) {
  return (
    <View style={styles.header}>
      {icon && <Icon name={icon} size={16} color={GOLD} />}
      <Text size={12} weight="800" color={GOLD} heading={3} style={styles.title}>
        {title}
      </Text>
    </View>
  );
}

type Props = {
  title: string;
  icon: IconName;
  stats: ImportStatRow[];
  /** How many rows of the page enter before this card's first. */
  staggerOffset: number;
};

export function ImportStatsSection({ title, icon, stats, staggerOffset }: Props) {
  if (!stats.length) return null;
  return (
    <EnteringView delay={STAGGER.delay(staggerOffset) + 80} duration={DURATION.slow}>
      <Card style={styles.card}>
        <GoldHeading title={title} icon={icon} />
        {stats.map(({ key, ...stat }, position) => (
          <View key={key} style={position > 0 && styles.divided}>
            <StatRow {...stat} index={staggerOffset + position} />
          </View>
        ))}
      </Card>
    </EnteringView>
  );
}

function StatRow(props: Omit<ImportStatRow, 'key'> & { index: number }) {
  const { tone, value, title, description, index } = props;
  const shown = useCountUp(value, { delay: STAGGER.delay(index) + 180 });
  return (
    <EnteringView delay={STAGGER.delay(index) + 120} duration={DURATION.slow} style={styles.row}>
      <IconTile {...METRIC_TONE[tone]} size={44} iconSize={18} round />
      <View accessible style={styles.texts}>
        <Text variant="title">{shown.toLocaleString()}</Text>
        <Text weight="700">{title}</Text>
        {!!description && (
          <Text variant="caption" color="gray">
            {description}
          </Text>
        )}
      </View>
    </EnteringView>
  );
}

const styles = StyleSheet.create({
  card: { paddingBottom: spacing.xs, borderRadius: IMPORT_COMPLETE_RADIUS.card },
  header: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  title: { letterSpacing: 1.4, textTransform: 'uppercase' },
  divided: { borderTopWidth: StyleSheet.hairlineWidth, borderColor: darkColors.border },
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.lg, paddingVertical: spacing.md },
  texts: { flex: 1, gap: 1 },
});
