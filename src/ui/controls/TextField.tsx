import { type ReactNode, type Ref, useState } from 'react';
import {
  type StyleProp,
  StyleSheet,
  TextInput,
  type TextInputProps,
  type TextStyle,
  View,
  type ViewStyle,
} from 'react-native';

import { plainInput, withoutDirectionMarks } from '@/core/values/typedText';
import { useI18nLayout } from '@/i18n/useI18nLayout';
import { submitProps } from '@/platform/submitProps';
import { Icon } from '@/ui/Icon';
import type { IconName } from '@/ui/iconName';
import { Text } from '@/ui/Text';
import { radius, spacing, type ThemePalette, withAlpha } from '@/ui/theme/theme';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { useStyles } from '@/ui/theme/useStyles';

export type TextFieldProps = Omit<TextInputProps, 'style'> & {
  ref?: Ref<TextInput>;
  /** Shown above the field. Without it, `accessibilityLabel` or the placeholder names the field. */
  label?: string;
  labelIcon?: IconName;
  /** Inside the field, before and after the text. */
  icon?: IconName;
  /** Replaces the icon, such as a button. */
  leading?: ReactNode;
  trailing?: ReactNode;
  /** Shown below the field. */
  error?: string | null;
  /** Shows "12/280" below the field; needs `maxLength`. */
  counter?: boolean;
  /** Of the whole block, of the bordered box, and of the text in it. */
  style?: StyleProp<ViewStyle>;
  boxStyle?: StyleProp<ViewStyle>;
  inputStyle?: StyleProp<TextStyle>;
};

/** The database takes no NUL, and a number or address may come in Persian digits and with invisible marks. */
function usableText(text: string, keyboardType = ''): string {
  const stored = text.replaceAll('\0', '');
  // The path of a link may hold Persian digits and half-spaces.
  if (keyboardType === 'url') return withoutDirectionMarks(stored);
  return /^(number|email)/.test(keyboardType) ? plainInput(stored) : stored;
}

export function TextField({
  label,
  labelIcon,
  icon,
  leading,
  trailing,
  error,
  counter = false,
  style,
  boxStyle,
  inputStyle,
  ...input
}: TextFieldProps) {
  const { row, fieldAlign } = useI18nLayout();
  const { colors } = useTheme();
  const styles = useStyles(getStyles);
  const [focused, setFocused] = useState(false);
  return (
    <View style={style}>
      {!!label && (
        <View style={[styles.label, row]}>
          {labelIcon && <Icon name={labelIcon} size={14} color="primary" />}
          <Text weight="700">{label}</Text>
        </View>
      )}
      <View
        style={[styles.box, row, boxStyle, focused && styles.focused, !!error && styles.invalid]}
      >
        {leading || (icon && <Icon name={icon} size={18} color="gray" />)}
        <TextInput
          accessibilityLabel={label ?? input.placeholder}
          placeholderTextColor={colors.gray}
          // Behind the selected text; the handles and the cursor would take it over.
          selectionColor={withAlpha(colors.primary, 0.333)}
          selectionHandleColor={colors.primary}
          cursorColor={colors.primary}
          style={[
            styles.input,
            input.multiline && styles.multiline,
            { textAlign: fieldAlign },
            inputStyle,
          ]}
          {...submitProps}
          {...input}
          onChangeText={(text) => input.onChangeText?.(usableText(text, input.keyboardType))}
          onFocus={(event) => {
            setFocused(true);
            input.onFocus?.(event);
          }}
          onBlur={(event) => {
            setFocused(false);
            input.onBlur?.(event);
          }}
        />
        {trailing}
      </View>
      {!!error && (
        <Text variant="caption" color="danger" role="alert" style={styles.note}>
          {error}
        </Text>
      )}
      {counter && (
        <Text variant="caption" color="gray" align="end" style={styles.note}>
          {`${input.value?.length ?? 0}/${input.maxLength}`}
        </Text>
      )}
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    label: { alignItems: 'center', gap: 6, marginBottom: spacing.sm },
    box: {
      minHeight: 50,
      alignItems: 'center',
      gap: 10,
      paddingHorizontal: 14,
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: radius.md,
      backgroundColor: colors.card,
    },
    focused: { borderColor: colors.primary },
    invalid: { borderColor: colors.danger },
    input: {
      flex: 1,
      minWidth: 0,
      alignSelf: 'stretch',
      paddingVertical: spacing.sm,
      color: colors.ink,
      fontSize: 15,
      outlineWidth: 0,
    },
    multiline: { paddingVertical: spacing.md, textAlignVertical: 'top' },
    note: { marginTop: 6 },
  });
