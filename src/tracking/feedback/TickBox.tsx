/*
 * Draws a checkbox with a label and an optional caption, the whole row being one target. The state
 * is the parent's: `onPress` carries no value, so the parent does the flipping. `SheetTap` keeps
 * the row from shrinking or dimming under the finger.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet, Text, View } from 'react-native';

import { spacing, type ThemePalette, typography } from '@/ui/theme';
import { useTheme } from '@/ui/ThemeProvider';
import { useStyles } from '@/ui/useStyles';

import { SheetTap } from './SheetTap';

/**
 * The label alone is the accessible name, so what a screen reader user must know belongs there and
 * not just in `caption`.
 */
type Props = { checked: boolean; onPress: () => void; label: string; caption?: string };

/** A small tick box beside its text. */
export function TickBox({ checked, onPress, label, caption }: Props) {
  const { colors } = useTheme();
  const styles = useStyles(getStyles);
  return (
    <SheetTap
      accessibilityRole="checkbox"
      accessibilityLabel={label}
      accessibilityState={{ checked }}
      hitSlop={12}
      onPress={onPress}
      style={styles.row}
    >
      <View style={[styles.box, checked && styles.ticked]}>
        {checked && <Ionicons name="checkmark" size={14} color={colors.onPrimary} />}
      </View>
      <View style={styles.texts}>
        <Text style={styles.label}>{label}</Text>
        {caption && <Text style={styles.caption}>{caption}</Text>}
      </View>
    </SheetTap>
  );
}

/**
 * The border is there in both states and only changes colour, so ticking moves nothing. With the
 * hit slop of 12 on each side, a row no higher than the 20 of the box can still be touched over a
 * height of 44.
 */
const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    row: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
    box: {
      width: 20,
      height: 20,
      alignItems: 'center',
      justifyContent: 'center',
      borderWidth: 1.5,
      borderColor: colors.gray,
      borderRadius: 5,
    },
    ticked: { borderColor: colors.primary, backgroundColor: colors.primary },
    texts: { flexShrink: 1, gap: 2 },
    label: { ...typography.body, color: colors.ink },
    caption: { ...typography.caption, color: colors.gray },
  });
