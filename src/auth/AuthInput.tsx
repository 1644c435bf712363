import type { ReactNode } from 'react';

import { TextField, type TextFieldProps } from '@/ui/controls/TextField';
import { spacing } from '@/ui/theme/theme';

export type AuthInputProps = TextFieldProps & { rightSlot?: ReactNode };

/** A labelled text field of the sign-in screens. */
export function AuthInput({ rightSlot, style, ...field }: AuthInputProps) {
  return (
    <TextField trailing={rightSlot} style={[{ marginBottom: spacing.lg }, style]} {...field} />
  );
}
