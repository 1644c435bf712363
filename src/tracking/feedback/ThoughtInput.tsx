import { StyleSheet, Text, TextInput, View } from 'react-native';

import { useI18nLayout } from '@/i18n/useI18nLayout';
import { radius, spacing, type ThemePalette, typography } from '@/ui/theme';
import { useTheme } from '@/ui/ThemeProvider';
import { useStyles } from '@/ui/useStyles';

type Props = {
  value: string;
  onChange: (text: string) => void;
  maxLength: number;
  minHeight: number;
  label: string;
  placeholder: string;
};

/** A field for a few sentences that counts its characters. */
export function ThoughtInput({ value, onChange, maxLength, minHeight, label, placeholder }: Props) {
  const { fieldAlign } = useI18nLayout();
  const { colors } = useTheme();
  const styles = useStyles(getStyles);
  return (
    <View style={styles.block}>
      <TextInput
        value={value}
        onChangeText={onChange}
        maxLength={maxLength}
        multiline
        accessibilityLabel={label}
        placeholder={placeholder}
        placeholderTextColor={colors.gray}
        style={[styles.entry, { minHeight, textAlign: fieldAlign }]}
      />
      <Text style={styles.counter}>
        {value.length}/{maxLength}
      </Text>
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    block: { gap: 6 },
    entry: {
      ...typography.body,
      padding: spacing.md,
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: radius.sm,
      backgroundColor: colors.card,
      color: colors.ink,
      textAlignVertical: 'top',
    },
    counter: { ...typography.caption, alignSelf: 'flex-end', color: colors.gray },
  });
