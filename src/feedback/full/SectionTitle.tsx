/*
 * Draws a section heading: a number in a filled circle, then the question beside it, marked as a
 * level 2 heading. The number comes from the caller, so whoever reorders the sections must
 * renumber them.
 */
import { StyleSheet, View } from 'react-native';

import { Text } from '@/ui/Text';
import { spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

/** A question of the full sheet with its number. */
export function SectionTitle({ n, text }: { n: number; text: string }) {
  const styles = useStyles(getStyles);
  return (
    <View style={styles.row}>
      <View style={styles.badge}>
        <Text size={12} weight="800" color="onPrimary">
          {n}
        </Text>
      </View>
      <Text size={14.5} weight="700" style={styles.text} heading={2}>
        {text}
      </Text>
    </View>
  );
}

/**
 * A radius of 11 is half of 22, which makes the badge a circle. The text takes the remaining width
 * and wraps there.
 */
const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    row: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
    badge: {
      width: 22,
      height: 22,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: 11,
      backgroundColor: colors.primary,
    },
    text: { flex: 1 },
  });
