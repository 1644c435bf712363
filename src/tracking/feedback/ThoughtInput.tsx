/*
 * Wraps the shared text field as a multiline input with a character counter and a length limit.
 * The text lives with the parent, which gets each change through `onChange` and passes it back as
 * `value`.
 */
import { StyleSheet } from 'react-native';

import { TextField } from '@/ui/controls/TextField';
import { radius, spacing, typography } from '@/ui/theme/theme';

type Props = {
  value: string;
  onChange: (text: string) => void;
  maxLength: number;
  /**
   * The least height of the field's box, given by the caller and laid over the fixed style.
   */
  minHeight: number;
  label: string;
  placeholder: string;
};

/** A field for a few sentences that counts its characters. */
export function ThoughtInput({ value, onChange, maxLength, minHeight, label, placeholder }: Props) {
  return (
    <TextField
      value={value}
      onChangeText={onChange}
      maxLength={maxLength}
      multiline
      counter
      accessibilityLabel={label}
      placeholder={placeholder}
      boxStyle={[styles.box, { minHeight }]}
      inputStyle={typography.body}
    />
  );
}

const styles = StyleSheet.create({
  box: { paddingHorizontal: spacing.md, borderRadius: radius.sm },
});
