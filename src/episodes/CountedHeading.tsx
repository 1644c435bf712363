import { StyleSheet, View } from 'react-native';

import { NO_FIGURE } from '@/ui/formatCompact';
import { Text } from '@/ui/Text';
import { radius, spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

type Props = { title: string; count: number | undefined; level?: 2 | 3 };

/** The heading of the reviews or comments, with their number in a pill. */
export function CountedHeading({ title, count, level = 2 }: Props) {
  const styles = useStyles(getStyles);
  return (
    <View style={styles.row}>
      <Text variant="section" heading={level} size={level === 3 ? 14 : undefined}>
        {title}
      </Text>
      <Text size={11.5} weight="800" color="gray" style={styles.count}>
        {count ?? NO_FIGURE}
      </Text>
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    row: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
    count: {
      overflow: 'hidden',
      paddingHorizontal: 9,
      paddingVertical: 2,
      borderRadius: radius.pill,
      backgroundColor: colors.cardAlt,
    },
  });
