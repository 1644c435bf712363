import { StyleSheet, View } from 'react-native';

import { Icon } from '@/ui/Icon';
import type { ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

export const MARK_SIZE = 26;

/** The round tick at the end of an episode's row. */
export function WatchedMark({ checked }: { checked: boolean }) {
  const styles = useStyles(getStyles);
  return (
    <View style={[styles.mark, checked && styles.checked]}>
      <Icon name="checkmark" size={15} color={checked ? 'onPrimary' : 'gray'} />
    </View>
  );
}

/** Replaces the tick of an episode that has not aired. */
export function NotAiredMark({ label }: { label: string }) {
  const styles = useStyles(getStyles);
  return (
    <View
      accessible
      accessibilityRole="image"
      accessibilityLabel={label}
      style={[styles.mark, styles.notAired]}
    >
      <Icon name="time-outline" size={15} color="gray" />
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    mark: {
      width: MARK_SIZE,
      height: MARK_SIZE,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: MARK_SIZE / 2,
      backgroundColor: colors.cardAlt,
    },
    checked: { backgroundColor: colors.primary },
    notAired: { borderWidth: 1.5, borderColor: colors.border, backgroundColor: 'transparent' },
  });
