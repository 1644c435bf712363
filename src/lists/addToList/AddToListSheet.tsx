import { StyleSheet } from 'react-native';

import type { Translate } from '@/i18n/textKeys';
import { useTranslation } from '@/i18n/useTranslation';
import { ListCoverArt } from '@/lists/ListCoverArt';
import { addItem, type AddToListItem, createList, getLists } from '@/lists/service/listService';
import type { ListRecord } from '@/lists/service/records';

import { ListPickerSheet } from './ListPickerSheet';
import type { PickerSource } from './useListPicker';

type Props = { visible: boolean; item: AddToListItem; opening: number; onClose: () => void };

function listSource(t: Translate, item: AddToListItem): PickerSource<ListRecord> {
  return {
    tag: '[addToList] load failed:',
    async load() {
      const { data, error } = await getLists();
      if (!data) throw new Error(error || t('sheets.addToList.loadError'));
      return data;
    },
    async create(fields) {
      const { data, error } = await createList(fields);
      if (!data) throw new Error(error || t('sheets.addToList.createError'));
      return data;
    },
    async add({ id }) {
      const result = await addItem(id, item);
      if (result.success || result.code === 'ITEM_ALREADY_IN_LIST') return result.success;
      throw new Error(result.error || t('sheets.addToList.addError'));
    },
    statusText: (outcome, title) =>
      t(`sheets.addToList.${outcome === 'duplicate' ? 'alreadyIn' : 'addedTo'}`, { title }),
  };
}

/** Adds a title to one of the member's lists, or to a new one. */
export function AddToListSheet({ item, ...sheet }: Props) {
  const { t } = useTranslation();
  return (
    <ListPickerSheet
      {...sheet}
      source={listSource(t, item)}
      texts={{
        title: t('sheets.addToList.title'),
        newList: t('sheets.addToList.newList'),
        createNew: t('sheets.addToList.createNew'),
        createAndAdd: t('sheets.addToList.createAndAdd'),
        empty: t('sheets.addToList.empty'),
      }}
      describe={({ coverPosterPaths, visibility, itemCount }) => {
        const count = itemCount ?? 0;
        return {
          cover: (
            <ListCoverArt posterPaths={coverPosterPaths} imageSize="w92" style={styles.cover} />
          ),
          isPublic: visibility === 'public',
          meta: `${t(`sheets.addToList.${visibility}`)} · ${count} ${t('sheets.addToList.title', { count })}`,
        };
      }}
    />
  );
}

const styles = StyleSheet.create({ cover: { width: 40, height: 40, borderRadius: 8 } });
