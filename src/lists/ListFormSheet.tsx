import type { ReactNode } from 'react';
import { ScrollView, StyleSheet } from 'react-native';

import { Button } from '@/ui/controls/Button';
import { BottomSheet } from '@/ui/sheet/BottomSheet';
import { SheetHeader } from '@/ui/sheet/SheetHeader';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';

import { bindListFields, ListFormFields } from './ListFormFields';
import type { ListFields } from './service/listService';

/** An open form: what is typed, and why the last save failed. */
export type ListDraft = { fields: ListFields; error?: string };

type Props = {
  /** The sheet is open while there is a draft. */
  draft: ListDraft | null;
  onChange: (draft: ListDraft | null) => void;
  heading: string;
  saveLabel: string;
  isSaving: boolean;
  onSave: (fields: ListFields) => void;
  titleAutoFocus?: boolean;
  /** Below the save button. */
  children?: ReactNode;
};

/** The sheet that creates or edits a list. */
export function ListFormSheet(props: Props) {
  const { draft, onChange, heading, saveLabel, isSaving, onSave, titleAutoFocus, children } = props;
  const close = () => onChange(null);
  return (
    <BottomSheet
      visible={!!draft}
      label={heading}
      share={0.85}
      ignoreBackdrop={isSaving}
      onClose={close}
    >
      <SheetHeader title={heading} onClose={close} />
      {draft && (
        <ScrollView
          keyboardShouldPersistTaps="handled"
          bounces={false}
          contentContainerStyle={styles.form}
        >
          <ListFormFields
            {...bindListFields(draft.fields, (fields) => onChange({ ...draft, fields }))}
            titleAutoFocus={titleAutoFocus}
            isSaving={isSaving}
          />
          {!!draft.error && (
            <Text color="danger" role="alert">
              {draft.error}
            </Text>
          )}
          <Button
            label={saveLabel}
            haptic
            disabled={!draft.fields.title.trim()}
            busy={isSaving}
            onPress={() => onSave(draft.fields)}
          />
          {children}
        </ScrollView>
      )}
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  form: { gap: spacing.md, paddingHorizontal: spacing.lg, paddingTop: spacing.sm },
});
