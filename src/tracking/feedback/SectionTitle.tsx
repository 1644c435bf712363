/*
 * Sets a numbered round badge before a heading. The number comes from the caller, as nothing is
 * counted here, so leaving out a question means renumbering those after it.
 */
import { StyleSheet, Text, View } from 'react-native';

import { spacing, type ThemePalette, typography } from '@/ui/theme';
import { useStyles } from '@/ui/useStyles';

/** A question of the full sheet with its number. */
export function SectionTitle({ n, text }: { n: number; text: string }) {
  const styles = useStyles(getStyles);
  return (
    <View style={styles.row}>
      <View style={styles.badge}>
        <Text style={styles.number}>{n}</Text>
      </View>
      <Text style={styles.text} accessibilityRole="header">
        {text}
      </Text>
    </View>
  );
}

/**
 * A radius of 11 on a square of 22 makes the badge a circle. `flex: 1` keeps a long heading within
 * the row, where it wraps beside the badge.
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
    number: { color: colors.onPrimary, fontSize: 12, fontWeight: '800' },
    text: { ...typography.body, flex: 1, color: colors.ink, fontSize: 14.5, fontWeight: '700' },
  });
