import Ionicons from '@expo/vector-icons/Ionicons';
import { type ReactNode, type Ref, useState } from 'react';
import {
  type StyleProp,
  StyleSheet,
  Text,
  TextInput,
  type TextInputProps,
  View,
  type ViewStyle,
} from 'react-native';

import { useI18nLayout } from '@/i18n/useI18nLayout';
import type { IconName } from '@/ui/iconName';
import { darkColors, radius, spacing, typography } from '@/ui/theme';

export type AuthInputProps = Omit<TextInputProps, 'style'> & {
  ref?: Ref<TextInput>;
  label?: string;
  labelIcon?: IconName;
  icon?: IconName;
  rightSlot?: ReactNode;
  style?: StyleProp<ViewStyle>;
};

/** A labelled text field of the sign-in screens. */
export function AuthInput({ label, labelIcon, icon, rightSlot, style, ...entry }: AuthInputProps) {
  const { row, fieldAlign } = useI18nLayout();
  const [focused, setFocused] = useState(false);
  return (
    <View style={[styles.block, style]}>
      {label && (
        <View style={[styles.labelRow, row]}>
          {labelIcon && <Ionicons name={labelIcon} size={14} color={darkColors.primary} />}
          <Text style={styles.label}>{label}</Text>
        </View>
      )}
      <View style={[styles.field, row, focused && styles.focused]}>
        {icon && <Ionicons name={icon} size={18} color={darkColors.gray} />}
        <TextInput
          accessibilityLabel={label}
          placeholderTextColor={darkColors.gray}
          selectionColor={darkColors.primary}
          style={[styles.entry, { textAlign: fieldAlign }]}
          {...entry}
          onFocus={(event) => {
            setFocused(true);
            entry.onFocus?.(event);
          }}
          onBlur={(event) => {
            setFocused(false);
            entry.onBlur?.(event);
          }}
        />
        {rightSlot}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  block: { marginBottom: spacing.lg },
  labelRow: { alignItems: 'center', gap: 6, marginBottom: spacing.sm },
  label: { ...typography.body, color: darkColors.ink, fontWeight: '700' },
  field: {
    minHeight: 50,
    alignItems: 'center',
    gap: 10,
    paddingHorizontal: 14,
    borderWidth: 1,
    borderColor: darkColors.border,
    borderRadius: radius.md,
    backgroundColor: darkColors.card,
  },
  focused: { borderColor: darkColors.primary },
  entry: {
    flex: 1,
    minWidth: 0,
    alignSelf: 'stretch',
    paddingVertical: 12,
    color: darkColors.ink,
    fontSize: 15,
    outlineWidth: 0,
  },
});
