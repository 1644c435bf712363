import { StyleSheet, View } from 'react-native';

import { Button } from '@/ui/controls/Button';
import { useBottomInset } from '@/ui/screen/insets';
import { spacing } from '@/ui/theme/theme';
import { useTheme } from '@/ui/theme/ThemeProvider';

type Props = { label: string; onPress: () => void; disabled?: boolean };

export function GoalPrimaryButton({ disabled = false, ...button }: Props) {
  const { colors } = useTheme();
  const grey = { opacity: 1, backgroundColor: colors.cardAlt, borderColor: colors.cardAlt };
  return (
    <Button
      {...button}
      size="large"
      pill
      haptic
      disabled={disabled}
      color={disabled ? 'gray' : undefined}
      style={disabled && grey}
    />
  );
}

/** A screen's main button, pinned between its scrolling content and the tab bar. */
export function GoalFooter(button: Props) {
  return (
    <View style={[styles.footer, { paddingBottom: useBottomInset() }]}>
      <GoalPrimaryButton {...button} />
    </View>
  );
}

const styles = StyleSheet.create({
  footer: { paddingHorizontal: spacing.lg, paddingTop: spacing.md },
});
