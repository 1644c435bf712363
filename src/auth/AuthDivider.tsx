import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';

import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';

type Props = { label?: string; style?: StyleProp<ViewStyle> };

export function AuthDivider({ label = 'or continue with', style }: Props) {
  return (
    <View style={[styles.row, style]}>
      <View style={styles.line} />
      <Text variant="caption" color="gray">
        {label}
      </Text>
      <View style={styles.line} />
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    marginTop: 20,
    marginBottom: spacing.sm,
  },
  line: { flex: 1, height: StyleSheet.hairlineWidth, backgroundColor: '#3A3A45' },
});
