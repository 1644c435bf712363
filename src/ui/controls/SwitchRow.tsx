import {
  Pressable,
  type StyleProp,
  StyleSheet,
  type TextStyle,
  View,
  type ViewStyle,
} from 'react-native';

import { Icon } from '@/ui/Icon';
import type { IconName } from '@/ui/iconName';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';

import { MIN_TOUCH_SIZE } from './controlLayout';
import { acceptPress } from './doubleTap';
import { ThemedSwitch } from './ThemedSwitch';

type Props = {
  label: string;
  caption?: string;
  icon?: IconName;
  value: boolean;
  onChange: (value: boolean) => void;
  disabled?: boolean;
  /** Puts the switch before its label. */
  switchFirst?: boolean;
  style?: StyleProp<ViewStyle>;
  labelStyle?: StyleProp<TextStyle>;
};

/** A switch with its label; a tap anywhere on the row flips it. */
export function SwitchRow(props: Props) {
  const { label, caption, icon, value, onChange, disabled, switchFirst, style, labelStyle } = props;
  // The row takes the touches; the switch itself serves keyboards and screen readers.
  const control = (
    <View style={styles.control}>
      <ThemedSwitch
        value={value}
        onValueChange={onChange}
        disabled={disabled}
        accessibilityLabel={label}
      />
    </View>
  );
  return (
    <Pressable
      accessible={false}
      tabIndex={-1}
      disabled={disabled}
      onPress={(event) => acceptPress(event) && onChange(!value)}
      style={[styles.row, disabled && styles.disabled, style]}
    >
      {switchFirst && control}
      {icon && <Icon name={icon} color="gray" />}
      <View style={[styles.texts, !switchFirst && styles.fill]}>
        <Text weight="700" style={labelStyle}>
          {label}
        </Text>
        {!!caption && (
          <Text variant="caption" color="gray">
            {caption}
          </Text>
        )}
      </View>
      {!switchFirst && control}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: { minHeight: MIN_TOUCH_SIZE, flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  disabled: { opacity: 0.5 },
  texts: { flexShrink: 1, gap: 2 },
  // Beside another control, a row that grows would take the whole line on a phone.
  fill: { flexGrow: 1 },
  control: { pointerEvents: 'none' },
});
