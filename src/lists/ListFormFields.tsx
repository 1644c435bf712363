import { StyleSheet, View } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import { SwitchRow } from '@/ui/controls/SwitchRow';
import { TextField } from '@/ui/controls/TextField';
import { spacing } from '@/ui/theme/theme';

import type { ListFields } from './service/listService';

export const NEW_LIST_FIELDS: ListFields = { title: '', description: '', isPublic: true };

type Props = ListFields & {
  onChangeTitle: (title: string) => void;
  onChangeDescription: (description: string) => void;
  onChangeIsPublic: (isPublic: boolean) => void;
  titleAutoFocus?: boolean;
  /** Locks the fields: a sheet that closes after the save would drop what is changed meanwhile. */
  isSaving?: boolean;
};

/** The props of `ListFormFields` for a caller that keeps the three values in one record. */
export function bindListFields(fields: ListFields, onChange: (fields: ListFields) => void): Props {
  return {
    ...fields,
    onChangeTitle: (title) => onChange({ ...fields, title }),
    onChangeDescription: (description) => onChange({ ...fields, description }),
    onChangeIsPublic: (isPublic) => onChange({ ...fields, isPublic }),
  };
}

/** Title, description and visibility of a list. The caller holds the values and saves them. */
export function ListFormFields(props: Props) {
  const { t } = useTranslation();
  return (
    <View style={styles.fields}>
      <TextField
        placeholder={t('lists.titlePlaceholder')}
        value={props.title}
        onChangeText={props.onChangeTitle}
        maxLength={80}
        autoFocus={props.titleAutoFocus}
        editable={!props.isSaving}
      />
      <TextField
        placeholder={t('lists.descriptionFieldPlaceholder')}
        value={props.description}
        onChangeText={props.onChangeDescription}
        maxLength={280}
        editable={!props.isSaving}
        multiline
        inputStyle={styles.description}
      />
      <SwitchRow
        label={t('lists.public')}
        caption={t(props.isPublic ? 'lists.publicHint' : 'lists.privateHint')}
        value={props.isPublic}
        onChange={props.onChangeIsPublic}
        disabled={props.isSaving}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  fields: { gap: spacing.md },
  description: { minHeight: 84 },
});
