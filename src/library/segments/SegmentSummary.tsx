import { StyleSheet, View } from 'react-native';

import type { Translate } from '@/i18n/textKeys';
import { useTranslation } from '@/i18n/useTranslation';
import { localizedNextAirLabel } from '@/library/rows/rowLabels';
import type { ShowRow } from '@/library/showRow';
import { Icon } from '@/ui/Icon';
import type { IconName } from '@/ui/iconName';
import { Text } from '@/ui/Text';
import { radius, spacing, type ThemePalette, withAlpha } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import type { ListedSegmentKey } from './segmentRows';
import { localizedShowSummary } from './showSummaries';

const ICONS = {
  continue: 'play-circle-outline',
  waiting: 'calendar-outline',
  completed: 'checkmark-circle-outline',
  all: 'folder-open-outline',
} as const satisfies Partial<Record<ListedSegmentKey, IconName>>;

function textsOf(t: Translate, segment: keyof typeof ICONS, rows: ShowRow[], now: Date) {
  const count = rows.length;
  const [first] = rows;
  if (segment !== 'waiting' || !first) return localizedShowSummary(t, segment, count);
  const when = localizedNextAirLabel(t, first, now).toLowerCase();
  return {
    label: t('watchlist.upcomingSummary.episode', { count }),
    sub: t('watchlist.upcomingSummary.nextUp', { when }),
  };
}

type Props = { segment: ListedSegmentKey; rows: ShowRow[]; now: Date };

/** How many rows the list below holds; some segments have none. */
export function SegmentSummary({ segment, rows, now }: Props) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  if (!(segment in ICONS) || !rows.length) return null;
  const summed = segment as keyof typeof ICONS;
  const { label, sub } = textsOf(t, summed, rows, now);
  return (
    <View style={styles.card}>
      <View style={styles.icon}>
        <Icon name={ICONS[summed]} size={20} color="primary" />
      </View>
      <View style={styles.texts}>
        <Text size={14.5} weight="800">
          {label}
        </Text>
        <Text variant="caption" size={12} color="gray">
          {sub}
        </Text>
      </View>
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    card: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
    icon: {
      width: 38,
      height: 38,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: radius.sm,
      backgroundColor: withAlpha(colors.primary, 0.12),
    },
    texts: { flex: 1, alignItems: 'flex-start', gap: 1 },
  });
