import type { PropsWithChildren, ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import type { IconName } from '@/ui/iconName';
import { IconTile } from '@/ui/IconTile';
import { Text } from '@/ui/Text';
import { type Color, radius, spacing, type ThemePalette } from '@/ui/theme';
import { useStyles } from '@/ui/useStyles';

type Props = {
  /** Without one the tile shows a count, like a badge on the app icon. */
  icon?: IconName;
  tint: Color;
  title: string;
  subtitle: string;
  /** Draws a line above the row. */
  divided?: boolean;
  control: ReactNode;
};

export function SettingRow({ icon, tint, title, subtitle, divided, control }: Props) {
  const styles = useStyles(getStyles);
  return (
    <View style={[styles.row, divided && styles.divided]}>
      <IconTile icon={icon} tint={tint} size={34}>
        <Text aria-hidden size={14} weight="800" color={tint}>
          1
        </Text>
      </IconTile>
      <View style={styles.texts}>
        <Text size={14} weight="700">
          {title}
        </Text>
        <Text variant="caption" weight="500" color="gray">
          {subtitle}
        </Text>
      </View>
      {control}
    </View>
  );
}

export function SettingsCard({ children }: PropsWithChildren) {
  return <View style={useStyles(getStyles).card}>{children}</View>;
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    card: {
      overflow: 'hidden',
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: radius.md,
      backgroundColor: colors.card,
    },
    row: { flexDirection: 'row', alignItems: 'center', gap: spacing.md, padding: spacing.md },
    divided: { borderTopWidth: 1, borderColor: colors.border },
    texts: { flex: 1, gap: 2 },
  });
