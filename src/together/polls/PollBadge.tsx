import { StyleSheet, View } from 'react-native';

import { Icon } from '@/ui/Icon';
import type { IconName } from '@/ui/iconName';
import { Text } from '@/ui/Text';
import { radius, withAlpha } from '@/ui/theme/theme';
import { useTheme } from '@/ui/theme/ThemeProvider';

type Props = { label: string; icon?: IconName; tint?: 'primary' | 'gray' };

export function PollBadge({ label, icon, tint = 'primary' }: Props) {
  const { colors } = useTheme();
  return (
    <View style={[styles.badge, { backgroundColor: withAlpha(colors[tint], 0.15) }]}>
      {icon && <Icon name={icon} size={13} color={tint} />}
      <Text
        variant="caption"
        weight="800"
        color={tint}
        // A larger badge would cut the title beside it.
        maxFontSizeMultiplier={1.1}
      >
        {label}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  badge: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 5,
    paddingHorizontal: 10,
    paddingVertical: 6,
    borderRadius: radius.pill,
  },
});
