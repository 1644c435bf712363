import { StyleSheet, View } from 'react-native';

import { Text } from './Text';
import { radius, spacing, type ThemePalette } from './theme';
import { useStyles } from './useStyles';

/** A pill that only shows a text; `Chip` is the pressable one. */
export function Tag({ label, small = false }: { label: string; small?: boolean }) {
  const styles = useStyles(getStyles);
  return (
    <View style={[styles.tag, small && styles.small]}>
      <Text size={small ? 10.5 : 12.5} weight="600" color={small ? 'gray' : 'ink'}>
        {label}
      </Text>
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    tag: {
      maxWidth: '100%',
      paddingHorizontal: spacing.md,
      paddingVertical: 7,
      borderRadius: radius.pill,
      backgroundColor: colors.cardAlt,
    },
    small: { paddingHorizontal: spacing.sm, paddingVertical: 3 },
  });
