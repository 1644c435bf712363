import { StyleSheet } from 'react-native';

import { TextField } from '@/ui/controls/TextField';
import { radius, spacing, typography } from '@/ui/theme/theme';

type Props = {
  value: string;
  onChange: (text: string) => void;
  maxLength: number;
  minHeight: number;
  label: string;
  placeholder: string;
  editable: boolean;
};

/** A field for a few sentences that counts its characters. */
export function ThoughtInput({ onChange, minHeight, label, ...input }: Props) {
  return (
    <TextField
      {...input}
      onChangeText={onChange}
      multiline
      counter
      accessibilityLabel={label}
      boxStyle={[styles.box, { minHeight }]}
      inputStyle={typography.body}
    />
  );
}

const styles = StyleSheet.create({
  box: { paddingHorizontal: spacing.md, borderRadius: radius.sm },
});
