import { useNavigation } from '@react-navigation/native';
import { LinearGradient } from 'expo-linear-gradient';
import type { ReactNode } from 'react';
import { View, StyleSheet } from 'react-native';

import { posterUrl } from '@/catalog/images';
import { useAction } from '@/core/writing/useAction';
import { CHEVRON_BACK } from '@/i18n/directionIcons';
import { useTranslation } from '@/i18n/useTranslation';
import { AvatarStack } from '@/together/AvatarStack';
import { resolveGroupAvatar } from '@/together/groupAvatar';
import { layout } from '@/together/layout';
import { requestJoinGroup, joinGroup } from '@/together/service/members';
import {
  localizedMediaScopeLabel,
  localizedMemberCount,
  localizedVisibility,
} from '@/together/texts/groupTexts';
import { Button } from '@/ui/controls/Button';
import { IconButton } from '@/ui/controls/IconButton';
import { Icon } from '@/ui/Icon';
import { Avatar } from '@/ui/pictures/Avatar';
import { ProfileBackdrop } from '@/ui/pictures/ProfileBackdrop';
import { useScreenTopInset } from '@/ui/screen/insets';
import { Text } from '@/ui/Text';
import { type ThemePalette, spacing, radius, withAlpha } from '@/ui/theme/theme';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { useStyles } from '@/ui/theme/useStyles';

import { type GroupPage, alertAndRecheck } from './useGroupPage';

const COVER_HEIGHT = 184;
const FACES = 4;

type Props = {
  page: GroupPage;
  isInviting: boolean;
  onInvite: () => void;
  /** At the end of the bar over the cover. */
  children: ReactNode;
};

/** The cover, and over its lower edge the group's picture, name, members and the way in. */
export function GroupHeader({ page, isInviting, onInvite, children }: Props) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const navigation = useNavigation();
  const styles = useStyles(getStyles);
  const top = useScreenTopInset();
  const { group, activeMembers } = page;
  const isPending = page.membership?.status === 'pending';
  const mayJoin = page.isOutsider && !isPending;

  const onJoin = useAction(
    async () => {
      const join = group.join_approval_required ? requestJoinGroup : joinGroup;
      await join(group.id);
      await page.reload();
    },
    alertAndRecheck(page, 'join'),
  );

  const facts = [
    localizedVisibility(t, group.visibility),
    localizedMediaScopeLabel(t, group.media_scope),
    localizedMemberCount(t, group),
  ];
  const button = {
    variant: 'outline',
    size: 'small',
    color: 'primary',
    pill: true,
    style: styles.button,
  } as const;

  return (
    <View>
      <View style={{ height: COVER_HEIGHT + top }}>
        <ProfileBackdrop imageUrl={posterUrl(group.backdrop_path, 'w1280')} fadeTo={colors.bg} />
        {/* The name must stay readable on any cover. */}
        <LinearGradient
          colors={[withAlpha(colors.bg, 0), withAlpha(colors.bg, 0.85), colors.bg]}
          locations={[0, 0.65, 1]}
          style={styles.fade}
        />
        <View style={[styles.bar, { paddingTop: top }]}>
          <IconButton
            icon={CHEVRON_BACK}
            label={t('together.group.header.back')}
            color="#FFFFFF"
            background="#00000066"
            onPress={() => navigation.goBack()}
          />
          {children}
        </View>
      </View>
      <View style={styles.identity}>
        <View style={styles.ring}>
          <Avatar
            uri={resolveGroupAvatar(group.avatar_url)}
            size={80}
            fallback={<Icon name="people" size={32} color="gray" />}
          />
        </View>
        <View style={styles.texts}>
          <Text variant="title" size={20} heading={1} numberOfLines={2}>
            {group.name}
          </Text>
          <View style={styles.facts}>
            <Icon
              name={group.visibility === 'private' ? 'lock-closed-outline' : 'globe-outline'}
              size={13}
              color="gray"
            />
            <Text variant="caption" color="gray" style={layout.fill}>
              {facts.join(' · ')}
            </Text>
          </View>
          <View style={styles.members}>
            <AvatarStack
              uris={activeMembers.slice(0, FACES).map((member) => member.profile?.avatar_url)}
              more={activeMembers.length - FACES}
              size={28}
            />
            {mayJoin && (
              <Button
                {...button}
                label={t(
                  `together.group.header.${group.join_approval_required ? 'request' : 'join'}`,
                )}
                busy={onJoin.isBusy}
                onPress={() => void onJoin.run()}
              />
            )}
            {isPending && (
              <Text weight="800" color="primary">
                {t('together.group.header.pendingShort')}
              </Text>
            )}
            {page.canInvite && (
              <Button
                {...button}
                label={t('together.group.header.invite')}
                busy={isInviting}
                onPress={onInvite}
              />
            )}
          </View>
        </View>
      </View>
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    fade: { ...StyleSheet.absoluteFill, top: '55%' },
    bar: { flexDirection: 'row', justifyContent: 'space-between', paddingHorizontal: spacing.lg },
    identity: {
      flexDirection: 'row',
      alignItems: 'flex-start',
      gap: spacing.lg,
      marginTop: -56,
      padding: spacing.lg,
      paddingTop: 0,
    },
    ring: {
      borderWidth: 2,
      borderColor: colors.primary,
      borderRadius: radius.pill,
      boxShadow: `0 0 16px ${withAlpha(colors.primary, 0.4)}`,
    },
    texts: { flex: 1, gap: 6, paddingTop: spacing.xl },
    facts: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
    members: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: spacing.md },
    button: { minWidth: 76, borderColor: colors.primary },
  });
