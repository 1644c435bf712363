import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet, Text, View } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import { spacing, type ThemePalette, typography } from '@/ui/theme';
import { useTheme } from '@/ui/ThemeProvider';
import { useStyles } from '@/ui/useStyles';

import type { ListedSegmentKey } from './segmentRows';
import { getWatchlistSegments } from './segments';

/** Stands in place of a segment's list while it has no rows. */
export function EmptySegment({
  segment,
  children,
}: {
  segment: ListedSegmentKey;
  children: string;
}) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const styles = useStyles(getStyles);
  const icon = getWatchlistSegments(t).find(({ key }) => key === segment)?.icon;
  return (
    <View style={styles.column}>
      <Ionicons name={icon} size={40} color={colors.border} />
      <Text style={styles.text}>{children}</Text>
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    column: { alignItems: 'center', gap: spacing.lg, paddingHorizontal: 28, paddingTop: 72 },
    text: { ...typography.body, lineHeight: 21, textAlign: 'center', color: colors.gray },
  });
