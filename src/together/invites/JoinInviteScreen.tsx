import { useNavigation } from '@react-navigation/native';
import { useState, useEffect } from 'react';
import { View, StyleSheet } from 'react-native';

import { useFocusLoad } from '@/core/loading/useFocusLoad';
import { useReplaceScreen, useRouteParams } from '@/core/navigation';
import { useAction } from '@/core/writing/useAction';
import { useTranslation } from '@/i18n/useTranslation';
import { resolveGroupAvatar } from '@/together/groupAvatar';
import { layout } from '@/together/layout';
import { previewInvite, joinWithInvite, type InvitePreview } from '@/together/service/invites';
import { requestJoinGroup } from '@/together/service/members';
import { localizedInviteJoinCta, localizedGroupPurposeSubtitle } from '@/together/texts/groupTexts';
import { Button } from '@/ui/controls/Button';
import { Card } from '@/ui/list/Card';
import { ScrollPage } from '@/ui/list/List';
import { Avatar } from '@/ui/pictures/Avatar';
import { IconTile } from '@/ui/pictures/IconTile';
import { Poster } from '@/ui/pictures/Poster';
import { VondrelLogo } from '@/ui/pictures/VondrelLogo';
import { Screen } from '@/ui/screen/Screen';
import { LiveRegion } from '@/ui/states/LiveRegion';
import { Spinner } from '@/ui/states/Spinner';
import { Text } from '@/ui/Text';
import { radius, spacing } from '@/ui/theme/theme';
import { useTheme } from '@/ui/theme/ThemeProvider';

import { normalizeInviteCode, copyInvite } from './inviteCode';

declare global {
  interface RouteParams {
    JoinInvite: { code: string };
  }
}

const BENEFITS = [
  { key: 'vote', icon: 'people-outline' },
  { key: 'chat', icon: 'chatbubble-outline' },
  { key: 'notify', icon: 'notifications-outline' },
] as const;

/** Shows the group behind an invite code and lets the viewer join it, or ask to. */
export function JoinInviteScreen() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const replaceScreen = useReplaceScreen();
  const code = normalizeInviteCode(useRouteParams('JoinInvite').code);
  const load = useFocusLoad(() => previewInvite(code), {
    tag: '[together] invite preview failed:',
    key: code,
    enabled: !!code,
  });
  const preview = load.data;
  const group = preview?.group;
  const status = preview?.membership?.status;

  /** Resolves to the group to open; to null after a request, which stays on this screen. */
  async function joinOrRequest(groupId: string): Promise<string | null> {
    if (status === 'active') return groupId;
    if (group?.join_approval_required && group.visibility === 'public') {
      await requestJoinGroup(groupId);
      await load.reload();
      return null;
    }
    const joined = await joinWithInvite(code);
    return joined?.group_id ?? groupId;
  }
  const onPrimary = useAction(joinOrRequest, {
    tag: '[together] joining by invite failed:',
    onSuccess: (groupId) => groupId && replaceScreen('GroupDetail', { groupId }),
    // The button follows the preview: the join may have arrived, or the group has changed.
    onError: () => void load.reload(),
  });

  return (
    <Screen>
      <ScrollPage contentContainerStyle={styles.page}>
        <View style={styles.hero}>
          <VondrelLogo size={34} />
          <Text variant="section" size={18} latin>
            Vondrel <Text color="primary">Together</Text>
          </Text>
          <View style={layout.row}>
            <IconTile icon="film-outline" size={36} />
            <IconTile round icon="people" size={84} iconSize={48} />
            <IconTile icon="calendar-outline" size={36} />
          </View>
          <Text variant="title" heading={1} align="center">
            {t('together.join.invitedHeadline')}
          </Text>
          <Text color="gray" align="center">
            {`${t('together.join.invitedBody')}\n${t('together.join.invitedBodyLine2')}`}
          </Text>
        </View>

        <Card style={styles.card}>
          {load.isLoading ? (
            <Spinner />
          ) : group ? (
            <InviteDetails code={code} group={group} inviter={preview.inviter} />
          ) : (
            <LiveRegion role="alert" style={layout.tightStack}>
              <Text variant="section" align="center">
                {t('together.join.inviteUnavailable')}
              </Text>
              <Text color="gray" align="center">
                {load.error ?? t(`together.join.${code ? 'inviteExpired' : 'invalidCode'}`)}
              </Text>
            </LiveRegion>
          )}
        </Card>

        <View style={layout.stack}>
          {BENEFITS.map(({ key, icon }) => (
            <View key={key} style={layout.row}>
              <IconTile round icon={icon} size={32} />
              <Text style={layout.fill}>{t(`together.join.benefits.${key}`)}</Text>
            </View>
          ))}
        </View>

        {group && onPrimary.error !== null && (
          <Text role="alert" color="danger" align="center">
            {onPrimary.error || t('together.join.joinError')}
          </Text>
        )}
        <Button
          pill
          size="large"
          label={localizedInviteJoinCta(t, preview)}
          busy={onPrimary.isBusy}
          disabled={!group || status === 'pending'}
          onPress={() => group && void onPrimary.run(group.id)}
        />
        <Button
          variant="link"
          color="gray"
          label={t('together.join.backToTogether')}
          onPress={() => navigation.navigate('TogetherHome', undefined, { pop: true })}
        />
      </ScrollPage>
    </Screen>
  );
}

type DetailsProps = {
  code: string;
  group: NonNullable<InvitePreview['group']>;
  inviter: InvitePreview['inviter'];
};

function InviteDetails({ code, group, inviter }: DetailsProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const [copied, setCopied] = useState(false);
  useEffect(() => {
    if (!copied) return;
    const timer = setTimeout(() => setCopied(false), 1600);
    return () => clearTimeout(timer);
  }, [copied]);
  const name = inviter?.display_name || inviter?.username || t('together.join.aMember');
  const onCopy = () => copyInvite('inviteCode', code, () => setCopied(true));

  return (
    <View style={layout.stack}>
      <View style={layout.row}>
        <Poster
          uri={resolveGroupAvatar(group.avatar_url)}
          width={56}
          height={56}
          radius={radius.md}
          fallback={<VondrelLogo size={22} />}
        />
        <View style={layout.texts}>
          <Text variant="section" numberOfLines={2}>
            {group.name}
          </Text>
          <Text size={12.5} color="gray" numberOfLines={2}>
            {localizedGroupPurposeSubtitle(t, group)}
          </Text>
        </View>
      </View>
      <View style={layout.tightRow}>
        <Avatar uri={inviter?.avatar_url} size={24} />
        <Text size={12.5} color="gray" style={layout.fill}>
          {t('together.join.invitedBy', { name })}
        </Text>
      </View>
      <View style={[layout.row, styles.codeRow, { borderColor: colors.border }]}>
        <Text color="gray" style={layout.fill}>
          {t('together.join.inviteCode')}
        </Text>
        <Button
          variant="link"
          color="ink"
          icon="copy-outline"
          label={code}
          accessibilityHint={t('together.join.copyCode')}
          onPress={onCopy}
        />
      </View>
      {copied && (
        <Text role="alert" variant="caption" color="primary" align="end">
          {t('together.join.copied')}
        </Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  page: { gap: spacing.lg + spacing.xs, paddingTop: spacing.sm },
  hero: { alignItems: 'center', gap: spacing.md },
  card: { minHeight: 120, justifyContent: 'center' },
  codeRow: { paddingTop: spacing.md, borderTopWidth: StyleSheet.hairlineWidth },
});
