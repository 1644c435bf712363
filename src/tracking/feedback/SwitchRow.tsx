import { Pressable, StyleSheet, Text, View } from 'react-native';

import { spacing, type ThemePalette, typography } from '@/ui/theme';
import { ThemedSwitch } from '@/ui/ThemedSwitch';
import { useStyles } from '@/ui/useStyles';

type Props = {
  label: string;
  caption: string;
  value: boolean;
  onChange: (value: boolean) => void;
};

/** A switch with its explanation; a tap anywhere on the row flips it. */
export function SwitchRow({ label, caption, value, onChange }: Props) {
  const styles = useStyles(getStyles);
  return (
    <Pressable style={styles.row} accessible={false} tabIndex={-1} onPress={() => onChange(!value)}>
      <View style={styles.texts}>
        <Text style={styles.label}>{label}</Text>
        <Text style={styles.caption}>{caption}</Text>
      </View>
      {/* Touches are the row's; the switch itself is there for keyboards and screen readers. */}
      <View style={styles.control}>
        <ThemedSwitch value={value} onValueChange={onChange} accessibilityLabel={label} />
      </View>
    </Pressable>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    row: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: spacing.md },
    texts: { flex: 1, gap: 2 },
    label: { ...typography.body, color: colors.ink, fontWeight: '700' },
    caption: { ...typography.caption, color: colors.gray },
    control: { pointerEvents: 'none' },
  });
