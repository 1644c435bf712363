import { FlatList, ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import { ListCoverArt } from '@/lists/ListCoverArt';
import { bindListFields, ListFormFields } from '@/lists/ListFormFields';
import type { AddToListItem } from '@/lists/service/listService';
import type { ListRecord } from '@/lists/service/records';
import { Button } from '@/ui/Button';
import { ErrorState } from '@/ui/ErrorState';
import { Icon } from '@/ui/Icon';
import { OptionRow } from '@/ui/OptionRow';
import { PressableScale } from '@/ui/PressableScale';
import { BottomSheet } from '@/ui/sheet/BottomSheet';
import { SheetHeader } from '@/ui/sheet/SheetHeader';
import { Spinner } from '@/ui/Spinner';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme';

import { useListPicker } from './useListPicker';

type Props = { visible: boolean; item: AddToListItem; opening: number; onClose: () => void };

type Picker = ReturnType<typeof useListPicker>;

/** Adds a title to one of the member's lists, or to a new one. It stays open after an add. */
export function AddToListSheet({ visible, item, opening, onClose }: Props) {
  const { t } = useTranslation();
  const { height } = useWindowDimensions();
  const picker = useListPicker(item, opening);
  const heading = t(picker.isFormShown ? 'sheets.addToList.newList' : 'sheets.addToList.title');

  return (
    <BottomSheet visible={visible} label={heading} share={0.78} onClose={onClose}>
      <SheetHeader
        title={heading}
        centered
        onBack={picker.isFormShown ? () => picker.showForm(false) : undefined}
        onClose={onClose}
      />
      <View style={styles.status} aria-live="polite">
        {picker.status && (
          <Text size={12.5} weight="700" color="primary" align="center" numberOfLines={1}>
            {picker.status.text}
          </Text>
        )}
      </View>
      {picker.isFormShown ? (
        <NewListForm picker={picker} />
      ) : (
        <View style={[styles.lists, { minHeight: height * 0.32 }]}>
          <OptionRow
            label={t('sheets.addToList.createNew')}
            color="primary"
            leading={<Icon name="add-circle" size={28} color="primary" style={styles.createIcon} />}
            labelStyle={styles.createLabel}
            onPress={() => picker.showForm(true)}
          />
          <ListChoices picker={picker} />
        </View>
      )}
    </BottomSheet>
  );
}

function NewListForm({ picker }: { picker: Picker }) {
  const { t } = useTranslation();
  return (
    <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.form}>
      <ListFormFields {...bindListFields(picker.fields, picker.setFields)} titleAutoFocus />
      <Button
        label={t('sheets.addToList.createAndAdd')}
        disabled={!picker.fields.title.trim()}
        busy={picker.isSaving}
        onPress={picker.handleCreateAndAdd}
      />
    </ScrollView>
  );
}

function ListChoices({ picker }: { picker: Picker }) {
  const { t } = useTranslation();
  if (picker.isLoading) return <Spinner style={styles.note} />;
  if (picker.rows.length === 0) {
    return picker.loadError ? (
      <ErrorState inline message={picker.loadError} onRetry={picker.reload} style={styles.note} />
    ) : (
      <Text color="gray" align="center" style={styles.note}>
        {t('sheets.addToList.empty')}
      </Text>
    );
  }
  return (
    <FlatList
      data={picker.rows}
      keyboardShouldPersistTaps="handled"
      renderItem={({ item: list }) => (
        <ListChoice
          list={list}
          isAdded={picker.addedIds.includes(list.id)}
          isBusy={picker.busyListId === list.id}
          onPress={() => picker.handleAddToList(list)}
        />
      )}
    />
  );
}

type ChoiceProps = { list: ListRecord; isAdded: boolean; isBusy: boolean; onPress: () => void };

function ListChoice({ list, isAdded, isBusy, onPress }: ChoiceProps) {
  const { t } = useTranslation();
  const count = list.itemCount ?? 0;
  const visibility = t(`sheets.addToList.${list.visibility}`);
  return (
    <PressableScale
      accessibilityRole="button"
      accessibilityState={{ selected: isAdded, busy: isBusy }}
      disabled={isBusy}
      hitSlop={0}
      onPress={onPress}
      style={styles.row}
    >
      <ListCoverArt posterPaths={list.coverPosterPaths} imageSize="w92" style={styles.cover} />
      <View style={styles.texts}>
        <Text size={15} weight="700" numberOfLines={1}>
          {list.title}
        </Text>
        <View style={styles.meta}>
          <Icon
            name={list.visibility === 'public' ? 'globe-outline' : 'lock-closed-outline'}
            size={12}
            color="gray"
          />
          <Text variant="caption" color="gray">
            {`${visibility} · ${count} ${t('sheets.addToList.title', { count })}`}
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
  cover: { width: 40, height: 40, borderRadius: 8 },
  texts: { flex: 1, gap: 2 },
  meta: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
});
