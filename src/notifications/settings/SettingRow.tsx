import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import type { IconName } from '@/ui/iconName';
import { useShortLines } from '@/ui/largeText';
import { IconTile } from '@/ui/pictures/IconTile';
import { Text } from '@/ui/Text';
import { type Color, spacing } from '@/ui/theme/theme';

type Props = {
  /** Without one the tile shows a count, like a badge on the app icon. */
  icon?: IconName;
  tint: Color;
  title: string;
  subtitle: string;
  control: ReactNode;
};

export function SettingRow({ icon, tint, title, subtitle, control }: Props) {
  return (
    <View style={styles.row}>
      {!useShortLines() && (
        <IconTile icon={icon} tint={tint} size={34}>
          <Text aria-hidden size={14} weight="800" color={tint}>
            1
          </Text>
        </IconTile>
      )}
      <View accessible style={styles.texts}>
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

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.md, padding: spacing.md },
  texts: { flex: 1, gap: 2 },
});
