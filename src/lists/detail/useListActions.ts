import { useNavigation } from '@react-navigation/native';
import { useState } from 'react';

import { unwrap } from '@/core/backend/result';
import { editedFields } from '@/core/values/editedFields';
import { useAction } from '@/core/writing/useAction';
import { useTranslation } from '@/i18n/useTranslation';
import type { ListDraft } from '@/lists/ListFormSheet';
import {
  deleteList,
  followList,
  type ListFields,
  unfollowList,
  updateList,
} from '@/lists/service/listService';
import type { ListRecord } from '@/lists/service/records';
import { type DialogButton, showDialog } from '@/platform/dialog';
import { shareText } from '@/platform/shareText';
import { confirmAction } from '@/ui/sheet/confirmAction';
import type { ShowToast } from '@/ui/states/useToast';

import { listShareMessage } from './shareLinks';

export type ListActions = ReturnType<typeof useListActions>;

/** What can be done with a list as a whole: edit, delete, follow and share. */
export function useListActions(
  list: ListRecord,
  setList: (list: ListRecord | null) => void,
  showToast: ShowToast,
) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const [draft, setDraft] = useState<ListDraft | null>(null);
  const { id, title, description, isFollowed } = list;
  const isPublic = list.visibility === 'public';
  const isEditable = list.permissions.edit;
  const canFollow = !isEditable && list.sourceType === 'user' && (isPublic || isFollowed);

  const shownFields: ListFields = { title, description, isPublic };
  const [openedFields, setOpenedFields] = useState(shownFields);
  function edit() {
    setOpenedFields(shownFields);
    setDraft({ fields: shownFields });
  }
  const save = useAction(
    async (fields: ListFields) => {
      const edited = editedFields(openedFields, fields);
      return Object.keys(edited).length ? unwrap(await updateList(id, edited)) : list;
    },
    {
      tag: '[ListDetail] save failed:',
      optimistic: (fields) => setDraft({ fields }),
      onSuccess(saved) {
        setList(saved);
        setDraft(null);
      },
      onError(error) {
        // An open sheet covers the toast.
        setDraft((shown) => shown && { ...shown, error });
        showToast(error);
      },
    },
  );

  const remove = useAction(async () => unwrap(await deleteList(id)), {
    tag: '[ListDetail] delete failed:',
    // With another screen on top, going back would close that one.
    onSuccess: () => (navigation.isFocused() ? navigation.goBack() : setList(null)),
    onError: (message) => showToast(message),
  });

  const follow = useAction(async () => unwrap(await (isFollowed ? unfollowList : followList)(id)), {
    tag: '[ListDetail] follow failed:',
    onSuccess: (changed) => setList(changed),
    onError: (message) => showToast(message),
  });

  const toggleFollow = () => void follow.run();
  const editButton = { text: t('listDetail.actions.edit'), onPress: edit };
  const cancelButton: DialogButton = { text: t('lists.cancel'), style: 'cancel' };

  async function confirmDelete() {
    const isConfirmed = await confirmAction({
      title: t('listDetail.actions.deleteListTitle'),
      message: t('listDetail.actions.deleteConfirm', { title }),
      confirmLabel: t('listDetail.actions.delete'),
      cancelLabel: t('lists.cancel'),
      destructive: true,
    });
    if (!isConfirmed) return;
    setDraft(null);
    await remove.run();
  }

  function showOptions() {
    const buttons: DialogButton[] = isEditable
      ? [
          editButton,
          { text: t('listDetail.actions.delete'), style: 'destructive', onPress: confirmDelete },
        ]
      : [
          {
            text: t(`listDetail.actions.${isFollowed ? 'unfollow' : 'follow'}`),
            onPress: toggleFollow,
          },
        ];
    showDialog(title || t('listDetail.actions.listFallback'), undefined, [
      ...buttons,
      cancelButton,
    ]);
  }

  async function share() {
    if (!isPublic) {
      return showDialog(
        t('listDetail.actions.sharePrivateTitle'),
        t('listDetail.actions.sharePrivateBody'),
        isEditable ? [cancelButton, editButton] : [cancelButton],
      );
    }
    if (await shareText(listShareMessage(list))) showToast(t('listDetail.actions.linkCopied'));
  }

  return {
    isEditable,
    canFollow,
    draft,
    setDraft,
    edit,
    save: save.run,
    isSaving: save.isBusy,
    confirmDelete,
    isDeleting: remove.isBusy,
    toggleFollow,
    isFollowBusy: follow.isBusy,
    showOptions,
    share,
  };
}
