import { ActivityIndicator, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import { type Color, resolveColor } from '@/ui/theme/theme';
import { useTheme } from '@/ui/theme/ThemeProvider';

type Props = {
  size?: 'small' | 'large' | number;
  color?: Color;
  /** For screen readers; "Loading…" by default. */
  label?: string;
  /** Takes all free space and spins in its centre. */
  fill?: boolean;
  style?: StyleProp<ViewStyle>;
};

export function Spinner({ size = 'small', color = 'primary', label, fill, style }: Props) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  return (
    <ActivityIndicator
      size={size}
      color={resolveColor(colors, color)}
      accessibilityLabel={label ?? t('common.loading')}
      style={[fill && styles.fill, style]}
    />
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
