import type { ReactNode } from 'react';
import { FlatList, ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';

import { bindListFields, ListFormFields } from '@/lists/ListFormFields';
import { Button } from '@/ui/controls/Button';
import { OptionRow } from '@/ui/controls/OptionRow';
import { PressableScale } from '@/ui/controls/PressableScale';
import { Icon } from '@/ui/Icon';
import { BottomSheet } from '@/ui/sheet/BottomSheet';
import { SheetHeader } from '@/ui/sheet/SheetHeader';
import { ErrorState } from '@/ui/states/ErrorState';
import { LiveRegion } from '@/ui/states/LiveRegion';
import { Spinner } from '@/ui/states/Spinner';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';

import { type ListPicker, type PickerRow, type PickerSource, useListPicker } from './useListPicker';

type Props<Row> = {
  visible: boolean;
  /** Counts the openings: each one starts over. */
  opening: number;
  source: PickerSource<Row>;
  texts: Record<'title' | 'newList' | 'createNew' | 'createAndAdd' | 'empty', string>;
  describe: (row: Row) => { cover: ReactNode; isPublic: boolean; meta: string };
  onClose: () => void;
};

/** Adds an item to one of the member's lists or playlists, or to a new one. It stays open after an add. */
export function ListPickerSheet<Row extends PickerRow>(props: Props<Row>) {
  const { visible, opening, source, texts, describe, onClose } = props;
  const { height } = useWindowDimensions();
  const picker = useListPicker(source, opening, visible);
  const heading = picker.isFormShown ? texts.newList : texts.title;

  return (
    <BottomSheet visible={visible} label={heading} share={0.78} onClose={onClose}>
      <SheetHeader
        title={heading}
        centered
        onBack={picker.isFormShown ? () => picker.showForm(false) : undefined}
        onClose={onClose}
      />
      <LiveRegion aria-live="polite" style={styles.status}>
        {picker.status && (
          <Text
            size={12.5}
            weight="700"
            color={picker.status.kind === 'done' ? 'primary' : 'danger'}
            align="center"
            numberOfLines={1}
          >
            {picker.status.text}
          </Text>
        )}
      </LiveRegion>
      {picker.isFormShown ? (
        <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.form}>
          <ListFormFields
            {...bindListFields(picker.fields, picker.setFields)}
            titleAutoFocus
            isSaving={picker.isSaving}
          />
          <Button
            label={texts.createAndAdd}
            disabled={!picker.fields.title.trim()}
            busy={picker.isSaving}
            onPress={picker.handleCreateAndAdd}
          />
        </ScrollView>
      ) : (
        <View style={[styles.lists, { minHeight: height * 0.32 }]}>
          <OptionRow
            label={texts.createNew}
            color="primary"
            leading={<Icon name="add-circle" size={28} color="primary" style={styles.createIcon} />}
            labelStyle={styles.createLabel}
            onPress={() => picker.showForm(true)}
          />
          <ListChoices picker={picker} emptyText={texts.empty} describe={describe} />
        </View>
      )}
    </BottomSheet>
  );
}

type ChoicesProps<Row extends PickerRow> = Pick<Props<Row>, 'describe'> & {
  picker: ListPicker<Row>;
  emptyText: string;
};

function ListChoices<Row extends PickerRow>({ picker, emptyText, describe }: ChoicesProps<Row>) {
  if (picker.isLoading) return <Spinner style={styles.note} />;
  if (picker.rows.length === 0) {
    return picker.loadError ? (
      <ErrorState inline message={picker.loadError} onRetry={picker.reload} style={styles.note} />
    ) : (
      <Text color="gray" align="center" style={styles.note}>
        {emptyText}
      </Text>
    );
  }
  return (
    <FlatList
      data={picker.rows}
      keyboardShouldPersistTaps="handled"
      renderItem={({ item: list }) => (
        <ListChoice
          title={list.title}
          {...describe(list)}
          isAdded={picker.addedIds.includes(list.id)}
          isBusy={picker.busyListId === list.id}
          onPress={() => picker.handleAddToList(list)}
        />
      )}
    />
  );
}

type ChoiceProps = ReturnType<Props<PickerRow>['describe']> & {
  title: string;
  isAdded: boolean;
  isBusy: boolean;
  onPress: () => void;
};

function ListChoice({ title, cover, isPublic, meta, isAdded, isBusy, onPress }: ChoiceProps) {
  return (
    <PressableScale
      accessibilityRole="button"
      accessibilityState={{ selected: isAdded, busy: isBusy }}
      disabled={isBusy}
      hitSlop={0}
      onPress={onPress}
      style={styles.row}
    >
      {cover}
      <View style={styles.texts}>
        <Text size={15} weight="700" numberOfLines={1}>
          {title}
        </Text>
        <View style={styles.meta}>
          <Icon name={isPublic ? 'globe-outline' : 'lock-closed-outline'} size={12} color="gray" />
          <Text variant="caption" color="gray">
            {meta}
          </Text>
        </View>
      </View>
      {isBusy ? (
        <Spinner />
      ) : (
        <Icon
          name={isAdded ? 'checkmark-circle' : 'add-circle-outline'}
          size={24}
          color={isAdded ? 'primary' : 'gray'}
        />
      )}
    </PressableScale>
  );
}

const styles = StyleSheet.create({
  // Keeps its height, so that a message doesn't move the rows under the finger.
  status: { height: 20, paddingHorizontal: spacing.lg },
  lists: { flexShrink: 1, paddingHorizontal: spacing.sm },
  createIcon: { marginHorizontal: 5 },
  createLabel: { fontWeight: '700' },
  note: { paddingTop: spacing.xl },
  form: { gap: spacing.lg, paddingHorizontal: spacing.lg },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.sm,
  },
  texts: { flex: 1, gap: 2 },
  meta: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
});
