import { StyleSheet, View } from 'react-native';

import { Icon } from '@/ui/Icon';
import type { IconName } from '@/ui/iconName';
import { Text } from '@/ui/Text';
import { radius, spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

type Props = { label: string; icon?: IconName; small?: boolean };

/** A pill that only shows a text; `Chip` is the pressable one. */
export function Tag({ label, icon, small = false }: Props) {
  const styles = useStyles(getStyles);
  return (
    <View style={[styles.tag, small && styles.small, icon && styles.withIcon]}>
      {icon && <Icon name={icon} size={14} color="gray" />}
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
    withIcon: { flexDirection: 'row', alignItems: 'center', gap: 6 },
    small: { paddingHorizontal: spacing.sm, paddingVertical: 3 },
  });
