import { useNavigation, StackActions } from '@react-navigation/native';
import { View, StyleSheet } from 'react-native';

import { getLocalUserId } from '@/core/account/currentUser';
import { useLoad } from '@/core/loading/useLoad';
import { useAction } from '@/core/writing/useAction';
import { CHEVRON_FORWARD } from '@/i18n/directionIcons';
import { useTranslation } from '@/i18n/useTranslation';
import { setFollowing } from '@/social/follows/follows';
import { useFollowStates } from '@/social/follows/useFollowStates';
import { type GroupPage, alertAndRecheck, alertOnError } from '@/together/group/useGroupPage';
import { layout } from '@/together/layout';
import type { GroupMember } from '@/together/service/groupRecords';
import { canRemoveGroupMember } from '@/together/service/groupRules';
import type { GroupItemProgress } from '@/together/service/itemProgress';
import { approveMember, removeGroupMember } from '@/together/service/members';
import { localizedMemberName } from '@/together/texts/groupTexts';
import { Button } from '@/ui/controls/Button';
import { IconButton } from '@/ui/controls/IconButton';
import { PressableScale } from '@/ui/controls/PressableScale';
import { Icon } from '@/ui/Icon';
import { useInSteps } from '@/ui/list/useInSteps';
import { Avatar } from '@/ui/pictures/Avatar';
import { SectionHeader } from '@/ui/screen/SectionHeader';
import { confirmAction } from '@/ui/sheet/confirmAction';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';

/** The join requests, for managers, and the members. */
export function MembersTab({ page }: { page: GroupPage }) {
  const { t } = useTranslation();
  const { group, membership, activeMembers, pendingMembers } = page;
  const shown = useInSteps(activeMembers);
  const follows = useMemberFollows(activeMembers);
  const keyOf = (member: GroupMember) => member.user_id;
  const onApproveMember = useAction(
    (member: GroupMember) => approveMember(group.id, member.user_id).then(page.reload),
    { ...alertAndRecheck(page, 'approve'), keyOf },
  );
  const remove = useAction(
    (member: GroupMember) =>
      removeGroupMember(group.id, member.user_id, member.status).then(page.reload),
    { ...alertAndRecheck(page, 'remove'), keyOf },
  );

  async function onRemoveMember(member: GroupMember) {
    const isConfirmed = await confirmAction({
      title: t('together.group.removeMember.title'),
      message: t('together.group.removeMember.body', {
        name: localizedMemberName(t, member.profile),
      }),
      confirmLabel: t('together.group.members.remove'),
      destructive: true,
    });
    if (isConfirmed) await remove.run(member);
  }
  const removalOf = (member: GroupMember) => ({
    accessibilityHint: localizedMemberName(t, member.profile),
    busy: remove.busyKeys.includes(member.user_id),
    onPress: () => void onRemoveMember(member),
  });

  function renderRequest(member: GroupMember) {
    const name = localizedMemberName(t, member.profile);
    return (
      <View key={member.id} style={[layout.row, styles.row]}>
        <Avatar uri={member.profile?.avatar_url} />
        <Text weight="700" numberOfLines={1} style={layout.fill}>
          {name}
        </Text>
        <Button
          pill
          size="small"
          label={t('together.group.members.approve')}
          accessibilityHint={name}
          busy={onApproveMember.busyKeys.includes(member.user_id)}
          onPress={() => void onApproveMember.run(member)}
        />
        {canRemoveGroupMember(group, membership, member) && (
          <IconButton
            icon="close"
            color="gray"
            label={t('together.group.members.declineAria')}
            {...removalOf(member)}
          />
        )}
      </View>
    );
  }

  function renderMember(member: GroupMember) {
    const isFollowed = follows.states.get(member.user_id);
    return (
      <View key={member.id} style={[layout.row, styles.row]}>
        <MemberIdentity member={member} progress={page.progressByUser.get(member.user_id)} />
        {follows.myId && member.user_id !== follows.myId && isFollowed !== undefined && (
          <Button
            pill
            haptic
            size="small"
            variant={isFollowed ? 'outline' : 'primary'}
            label={t(`together.group.members.${isFollowed ? 'following' : 'follow'}`)}
            accessibilityHint={localizedMemberName(t, member.profile)}
            busy={follows.onToggleFollowMember.busyKeys.includes(member.user_id)}
            onPress={() => void follows.onToggleFollowMember.run(member.user_id, !isFollowed)}
            style={styles.follow}
          />
        )}
        {canRemoveGroupMember(group, membership, member) && (
          <Button
            variant="link"
            size="small"
            color="danger"
            label={t('together.group.members.remove')}
            accessibilityLabel={t('together.group.members.removeAria')}
            {...removalOf(member)}
          />
        )}
      </View>
    );
  }

  return (
    <>
      {page.canManage && pendingMembers.length > 0 && (
        <View>
          <SectionHeader title={t('together.group.members.pending')} />
          {pendingMembers.map(renderRequest)}
        </View>
      )}
      <View>
        <SectionHeader title={t('together.group.members.title')} />
        {shown.map(renderMember)}
      </View>
    </>
  );
}

function useMemberFollows(members: GroupMember[]) {
  const { data: myId } = useLoad(getLocalUserId);
  const states = useFollowStates(members.map((member) => member.user_id));
  const onToggleFollowMember = useAction(
    (userId: string, follow: boolean) => setFollowing(userId, follow),
    { ...alertOnError('follow', 'updateFollow'), keyOf: (userId) => userId },
  );
  return { myId, states, onToggleFollowMember };
}

function MemberIdentity({
  member,
  progress,
}: {
  member: GroupMember;
  progress: GroupItemProgress | undefined;
}) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const { profile, role } = member;
  const username = profile?.username?.trim();
  const facts = [
    role.charAt(0).toUpperCase() + role.slice(1),
    progress && t(`together.group.members.${progress.watched ? 'watched' : 'notWatched'}`),
  ];

  function openMemberProfile() {
    const known = {
      id: member.user_id,
      username,
      displayName: profile?.display_name || username,
      avatarUrl: profile?.avatar_url,
    };
    navigation.dispatch(StackActions.push('PublicProfile', { username, profile: known }));
  }

  return (
    <PressableScale
      accessibilityRole="button"
      disabled={!username}
      hitSlop={2}
      onPress={openMemberProfile}
      outerStyle={layout.fill}
      style={layout.row}
    >
      <Avatar uri={profile?.avatar_url} />
      <View style={layout.texts}>
        <Text weight="700" numberOfLines={1}>
          {localizedMemberName(t, profile)}
        </Text>
        <Text variant="caption" color="gray">
          {facts.filter(Boolean).join(' · ')}
        </Text>
      </View>
      {!!username && <Icon name={CHEVRON_FORWARD} size={16} color="gray" />}
    </PressableScale>
  );
}

const styles = StyleSheet.create({
  row: { paddingVertical: spacing.sm },
  follow: { minWidth: 84 },
});
