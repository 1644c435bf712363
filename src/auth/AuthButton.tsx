import { ActivityIndicator, type StyleProp, StyleSheet, Text, type ViewStyle } from 'react-native';

import { PressableScale } from '@/ui/PressableScale';
import { darkColors, radius } from '@/ui/theme';

type Props = {
  title: string;
  onPress: () => void;
  loading?: boolean;
  disabled?: boolean;
  style?: StyleProp<ViewStyle>;
};

/** The main button of a sign-in form; a spinner stands in for its title while it works. */
export function AuthButton({ title, onPress, loading = false, disabled = false, style }: Props) {
  const inactive = disabled || loading;
  return (
    <PressableScale
      onPress={onPress}
      disabled={inactive}
      accessibilityRole="button"
      accessibilityLabel={title}
      accessibilityState={{ disabled: inactive, busy: loading }}
      style={[styles.button, inactive && styles.dimmed, style]}
    >
      {loading ? (
        <ActivityIndicator color={darkColors.onPrimary} />
      ) : (
        <Text style={styles.title}>{title}</Text>
      )}
    </PressableScale>
  );
}

const styles = StyleSheet.create({
  button: {
    minHeight: 52,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.md,
    backgroundColor: darkColors.primary,
  },
  dimmed: { opacity: 0.5 },
  title: { color: darkColors.onPrimary, fontSize: 16, fontWeight: '800' },
});
