import { Fragment } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';

import { formatCompact } from '@/ui/formatCompact';
import { Icon } from '@/ui/Icon';
import type { IconName } from '@/ui/iconName';
import { Card } from '@/ui/list/Card';
import { Text } from '@/ui/Text';
import type { ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

export type SocialStat = { key: string; icon: IconName; label: string; value?: number | null };

type Props = { stats: SocialStat[]; style?: StyleProp<ViewStyle> };

/** Counts side by side in one card. */
export function SocialStatsCard({ stats, style }: Props) {
  const styles = useStyles(getStyles);
  if (!stats.length) return null;
  return (
    <Card style={[styles.card, style]}>
      {stats.map(({ key, icon, label, value }, index) => (
        <Fragment key={key}>
          {index > 0 && <View style={styles.divider} />}
          <View accessible style={styles.cell}>
            <Icon name={icon} size={17} color="gray" />
            <Text size={14} weight="800" style={styles.value}>
              {formatCompact(value)}
            </Text>
            <Text size={10} weight="400" color="gray" numberOfLines={1}>
              {label}
            </Text>
          </View>
        </Fragment>
      ))}
    </Card>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    card: {
      flexDirection: 'row',
      alignItems: 'center',
      paddingVertical: 12,
      paddingHorizontal: 0,
    },
    divider: { width: StyleSheet.hairlineWidth, height: 34, backgroundColor: colors.border },
    cell: { flex: 1, alignItems: 'center', gap: 2 },
    value: { marginTop: 2 },
  });
