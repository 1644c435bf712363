import { StyleSheet } from 'react-native';

import { withoutDirectionMarks } from '@/core/values/typedText';
import { useTranslation } from '@/i18n/useTranslation';
import { Spinner } from '@/ui/states/Spinner';
import { spacing } from '@/ui/theme/theme';

import { touchSlop } from './controlLayout';
import { IconButton } from './IconButton';
import { TextField, type TextFieldProps } from './TextField';

type Props = TextFieldProps & {
  value: string;
  onChangeText: (text: string) => void;
  /** Shows a spinner while results load. */
  busy?: boolean;
  /** Replaces clearing: the cross then always shows and calls this. */
  onClose?: () => void;
  clearLabel?: string;
};

/** A text field with a magnifier and a cross that clears it. */
export function SearchField({ busy, onClose, clearLabel, boxStyle, ...field }: Props) {
  const { t } = useTranslation();
  return (
    <TextField
      icon="search-outline"
      returnKeyType="search"
      autoCorrect={false}
      boxStyle={[styles.box, boxStyle]}
      trailing={
        <>
          {busy && <Spinner color="gray" />}
          {(onClose || field.value !== '') && (
            <IconButton
              icon="close"
              label={clearLabel ?? t('common.clearSearch')}
              size={18}
              iconSize={18}
              color="gray"
              // A tap at the end of the text moves the cursor.
              hitSlop={touchSlop(18, 28)}
              onPress={onClose ?? (() => field.onChangeText(''))}
            />
          )}
        </>
      }
      {...field}
      onChangeText={(text) => field.onChangeText(withoutDirectionMarks(text))}
    />
  );
}

const styles = StyleSheet.create({
  box: { minHeight: 44, gap: spacing.sm, paddingHorizontal: spacing.md },
});
