import { StyleSheet, View } from 'react-native';

import { Icon } from '@/ui/Icon';
import { Text } from '@/ui/Text';
import { withAlpha } from '@/ui/theme/theme';
import { useTheme } from '@/ui/theme/ThemeProvider';

import type { LibraryDisplayStatus } from './rowStatus';

/** A row's status as a small pill in its colour. */
export function StatusBadge({ status }: { status: LibraryDisplayStatus }) {
  const color = useTheme().colors[status.tint];
  return (
    <View style={[styles.pill, { backgroundColor: withAlpha(color, 0.133) }]}>
      <Icon name={status.icon} size={11} color={color} />
      <Text variant="caption" size={10.5} weight="700" color={color} numberOfLines={1}>
        {status.label}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  pill: {
    flexShrink: 0,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    paddingHorizontal: 7,
    paddingVertical: 3,
    borderRadius: 8,
  },
});
