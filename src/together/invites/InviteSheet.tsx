import { useNavigation, useIsFocused } from '@react-navigation/native';
import { ScrollView, View, StyleSheet } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import { getSurfaces, layout } from '@/together/layout';
import type { GroupRecord } from '@/together/service/groupRecords';
import { Button } from '@/ui/controls/Button';
import { OptionRow } from '@/ui/controls/OptionRow';
import { Icon } from '@/ui/Icon';
import { useSystemBarInset } from '@/ui/screen/insets';
import { BottomSheet } from '@/ui/sheet/BottomSheet';
import { SheetHeader } from '@/ui/sheet/SheetHeader';
import { useToast } from '@/ui/states/useToast';
import { Text } from '@/ui/Text';
import { useStyles } from '@/ui/theme/useStyles';

import { copyInvite } from './inviteCode';

export type Invite = { code: string; url: string };

type Props = { group: GroupRecord; invite: Invite | null; onClose: () => void };

/** An invite's link and code. It gives way to the QR screen and is back when that closes. */
export function InviteSheet({ group, invite: shown, onClose }: Props) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const isFocused = useIsFocused();
  const surfaces = useStyles(getSurfaces);
  const { toast, showToast } = useToast();
  const bottom = useSystemBarInset() + 12;
  const invite = shown ?? { code: '', url: '' };
  const title = t('together.group.invite.title', {
    name: group.name || t('together.group.shared.title'),
  });
  const confirm = (text: 'linkCopied' | 'codeCopied') => () =>
    showToast(t(`together.group.invite.${text}`), { duration: 1800, bottom });
  const onCopyInviteLink = () => copyInvite('inviteLink', invite.url, confirm('linkCopied'));
  const onCopyInviteCode = () => copyInvite('inviteCode', invite.code, confirm('codeCopied'));
  const openInviteQr = () =>
    navigation.navigate('GroupInviteQr', { groupId: group.id, groupName: group.name, ...invite });

  return (
    <BottomSheet visible={!!shown && isFocused} label={title} onClose={onClose} share={0.8}>
      <SheetHeader title={title} numberOfLines={1} onClose={onClose} />
      <ScrollView contentContainerStyle={layout.sheetBody}>
        <Text variant="caption" color="gray">
          {t('together.group.invite.link')}
        </Text>
        <View style={surfaces.tile}>
          <Text selectable latin>
            {invite.url}
          </Text>
        </View>
        <View style={layout.tightRow}>
          <Button
            label={t('together.group.invite.copyLink')}
            onPress={onCopyInviteLink}
            style={layout.fill}
          />
          <Button
            variant="outline"
            label={t('together.group.invite.copyCode')}
            onPress={onCopyInviteCode}
            style={layout.fill}
          />
        </View>
        <Text variant="caption" color="gray">
          {t('together.group.invite.code')}
        </Text>
        <View style={surfaces.tile}>
          <Text selectable latin variant="title" align="center" style={styles.code}>
            {invite.code}
          </Text>
        </View>
        <OptionRow
          chevron
          icon="qr-code-outline"
          color="primary"
          label={t('together.group.invite.showQr')}
          onPress={openInviteQr}
          style={surfaces.accent}
        />
        <View style={layout.tightRow}>
          <Icon name="lock-closed-outline" size={14} color="gray" />
          <Text variant="caption" color="gray" style={layout.fill}>
            {t(
              `together.group.invite.${group.visibility === 'public' ? 'notePublic' : 'notePrivate'}`,
            )}
          </Text>
        </View>
      </ScrollView>
      {toast}
    </BottomSheet>
  );
}

const styles = StyleSheet.create({ code: { letterSpacing: 4 } });
