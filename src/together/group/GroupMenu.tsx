import { useNavigation, StackActions } from '@react-navigation/native';
import { useState } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';

import { useAction } from '@/core/writing/useAction';
import type { StringDictionary } from '@/i18n/textKeys';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppWidth } from '@/platform/useAppWidth';
import { invalidateGroupDetailCache } from '@/together/service/caches';
import { isOfficialGroup } from '@/together/service/groupRules';
import { deleteGroup } from '@/together/service/groups';
import { leaveGroup } from '@/together/service/members';
import { acceptPress } from '@/ui/controls/doubleTap';
import { IconButton } from '@/ui/controls/IconButton';
import { OptionRow } from '@/ui/controls/OptionRow';
import { Card } from '@/ui/list/Card';
import { useScreenTopInset } from '@/ui/screen/insets';
import { closeSheetThen } from '@/ui/sheet/closeSheetThen';
import { confirmAction } from '@/ui/sheet/confirmAction';
import { FadeModal } from '@/ui/sheet/FadeModal';
import { spacing } from '@/ui/theme/theme';

import { type GroupPage, alertAndRecheck } from './useGroupPage';

type Entry = {
  key: keyof StringDictionary['together']['group']['menu'];
  isShown: boolean;
  destructive?: boolean;
  onPress: () => void;
};

/** The button over the cover and the menu that it opens. Only active members have one. */
export function GroupMenu({
  page,
  onManageMembers,
}: {
  page: GroupPage;
  onManageMembers: () => void;
}) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const top = useScreenTopInset();
  const width = useAppWidth();
  const [isOpen, setOpen] = useState(false);
  const close = () => setOpen(false);
  const { group, isOwner, canManage } = page;
  const groupId = group.id;

  const forgetGroup = () => invalidateGroupDetailCache(groupId);
  // Not `navigate`, which would also pull a viewer who has moved on to another tab back to this one.
  const onSuccess = () => navigation.dispatch(StackActions.popTo('TogetherHome'));
  const exits = {
    leave: useAction(() => leaveGroup(groupId).finally(forgetGroup), {
      ...alertAndRecheck(page, 'leave'),
      onSuccess,
    }),
    delete: useAction(() => deleteGroup(groupId).finally(forgetGroup), {
      ...alertAndRecheck(page, 'delete'),
      onSuccess,
    }),
  };
  async function confirmExit(exit: keyof typeof exits) {
    const isConfirmed = await confirmAction({
      title: t(`together.group.${exit}.title`),
      message: t(`together.group.${exit}.body`),
      confirmLabel: t(`together.group.${exit}.confirm`),
      destructive: true,
    });
    if (isConfirmed) await exits[exit].run();
  }
  const onLeave = () => void confirmExit('leave');
  const onDelete = () => void confirmExit('delete');
  const openCreatePoll = () => navigation.navigate('CreatePoll', { groupId });
  const openSettings = () => navigation.navigate('CustomizeGroup', { groupId, group });
  const openCoverPicker = () =>
    navigation.navigate('BackdropPicker', {
      groupId,
      currentPath: group.backdrop_path,
      onSaved: ({ backdropPath }) =>
        page.update((shown) => ({ group: { ...shown.group, backdrop_path: backdropPath } })),
    });

  const entries: Entry[] = [
    { key: 'edit', isShown: canManage, onPress: openSettings },
    { key: 'changeCover', isShown: canManage, onPress: openCoverPicker },
    { key: 'settings', isShown: canManage, onPress: openSettings },
    { key: 'manageMembers', isShown: canManage, onPress: onManageMembers },
    { key: 'createPoll', isShown: page.canPoll, onPress: openCreatePoll },
    {
      key: 'delete',
      isShown: isOwner && !isOfficialGroup(group),
      destructive: true,
      onPress: onDelete,
    },
    {
      key: 'leave',
      isShown: !isOwner && !page.isVirtualAdmin,
      destructive: true,
      onPress: onLeave,
    },
  ];
  if (!page.isActiveMember) return null;

  const label = t('together.group.header.menuAria');
  return (
    <>
      <IconButton
        icon="ellipsis-vertical"
        label={label}
        color="#FFFFFF"
        background="#00000066"
        busy={exits.leave.isBusy || exits.delete.isBusy}
        onPress={() => setOpen(true)}
      />
      <FadeModal visible={isOpen} label={label} onClose={close}>
        <Pressable
          role="button"
          aria-label={t('together.group.header.closeMenu')}
          onPress={(event) => acceptPress(event) && close()}
          style={styles.backdrop}
        />
        {/* The modal can be wider than the app, whose button it belongs to. */}
        <View style={[styles.column, { width, paddingTop: top + 40 }]}>
          <Card divided style={styles.menu}>
            {entries
              .filter((entry) => entry.isShown)
              .map(({ key, destructive, onPress }) => (
                <OptionRow
                  key={key}
                  label={t(`together.group.menu.${key}`)}
                  color={destructive ? 'danger' : undefined}
                  onPress={() => closeSheetThen(close, onPress)}
                />
              ))}
          </Card>
        </View>
      </FadeModal>
    </>
  );
}

const styles = StyleSheet.create({
  backdrop: { ...StyleSheet.absoluteFill, backgroundColor: 'rgba(0,0,0,0.45)' },
  column: {
    alignSelf: 'center',
    alignItems: 'flex-end',
    paddingHorizontal: spacing.lg,
    pointerEvents: 'box-none',
  },
  menu: { width: 220 },
});
