import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';

import { Icon } from '@/ui/Icon';
import { Card } from '@/ui/list/Card';
import { Text } from '@/ui/Text';
import { spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

type Props = { message: string; style?: StyleProp<ViewStyle> };

export function ImportErrorCard({ message, style }: Props) {
  const styles = useStyles(getStyles);
  return (
    <Card style={[styles.card, style]}>
      <Icon name="alert-circle-outline" size={22} color="danger" />
      <Text role="alert" color="danger" weight="600" style={styles.message}>
        {message}
      </Text>
    </Card>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    card: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: spacing.md,
      borderColor: colors.danger,
    },
    message: { flex: 1, lineHeight: 20 },
  });
