import { StyleSheet, View } from 'react-native';

import { Icon } from '@/ui/Icon';
import { Text } from '@/ui/Text';
import { type ThemePalette, spacing } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import { PressableScale } from './PressableScale';

type Props = { checked: boolean; onPress: () => void; label: string; caption?: string };

/** A checkbox with its label. */
export function Checkbox({ checked, onPress, label, caption }: Props) {
  const styles = useStyles(getStyles);
  return (
    <PressableScale
      accessibilityRole="checkbox"
      accessibilityLabel={label}
      accessibilityState={{ checked }}
      scaleTo={1}
      dim={false}
      hitSlop={12}
      onPress={onPress}
      style={styles.row}
    >
      <CheckMark checked={checked} />
      <View style={styles.texts}>
        <Text>{label}</Text>
        {!!caption && (
          <Text variant="caption" color="gray">
            {caption}
          </Text>
        )}
      </View>
    </PressableScale>
  );
}

type MarkProps = { checked: boolean; size?: number; round?: boolean };

/** Only the box, for a row that handles the press itself. */
export function CheckMark({ checked, size = 20, round = false }: MarkProps) {
  const styles = useStyles(getStyles);
  return (
    <View
      style={[
        styles.box,
        { width: size, height: size, borderRadius: size / (round ? 2 : 4) },
        checked && styles.checked,
      ]}
    >
      {checked && <Icon name="checkmark" size={size - 6} color="onPrimary" />}
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    row: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
    box: {
      alignItems: 'center',
      justifyContent: 'center',
      borderWidth: 1.5,
      borderColor: colors.gray,
    },
    checked: { borderColor: colors.primary, backgroundColor: colors.primary },
    texts: { flexShrink: 1, gap: 2 },
  });
