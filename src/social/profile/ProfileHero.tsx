import { StackActions, useNavigation } from '@react-navigation/native';
import { StyleSheet, View } from 'react-native';

import type { Translate } from '@/i18n/textKeys';
import { useTranslation } from '@/i18n/useTranslation';
import { showDialog } from '@/platform/dialog';
import { FollowButton } from '@/social/follows/FollowButton';
import type { FollowKind } from '@/social/follows/follows';
import { Button } from '@/ui/controls/Button';
import { PressableScale } from '@/ui/controls/PressableScale';
import { NO_FIGURE } from '@/ui/formatCompact';
import { Icon } from '@/ui/Icon';
import { Avatar } from '@/ui/pictures/Avatar';
import { Text } from '@/ui/Text';
import { radius, spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import type { ScreenProfile } from './publicProfile';

type Props = {
  profile: ScreenProfile;
  isLoading: boolean;
  isSaving: boolean;
  onToggleFollow: () => void;
};

function formatPublicProfileLevelLine(t: Translate, level: number, title: string | null): string {
  return title
    ? t('publicProfile.levelWithTitle', { level, title })
    : t('publicProfile.level', { level });
}

export function ProfileHero({ profile, isLoading, isSaving, onToggleFollow }: Props) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const styles = useStyles(getStyles);
  const percent = profile.tasteMatch ?? profile.compatibility?.percent;
  return (
    <View style={styles.hero}>
      <View style={styles.ring}>
        <Avatar uri={profile.avatarUrl} size={108} />
      </View>
      <View style={styles.line}>
        <Text variant="title" heading={1} align="center" style={styles.name}>
          {profile.displayName}
        </Text>
        {profile.verified && <Icon name="checkmark-circle" size={18} color="primary" />}
      </View>
      <Text latin color="gray">{`@${profile.username}`}</Text>
      {profile.level !== null && (
        <Text weight="700">
          {formatPublicProfileLevelLine(t, profile.level, profile.levelTitle)}
        </Text>
      )}
      {!profile.isSelf && percent !== undefined && (
        <Text weight="800" color="primary">
          {t('publicProfile.tasteMatch', { percent })}
        </Text>
      )}
      {!!profile.bio && (
        <Text color="gray" align="center" style={styles.wide}>
          {profile.bio}
        </Text>
      )}
      {profile.streakDays > 0 && (
        <View style={[styles.line, styles.streak]}>
          <Icon name="flame" size={14} color="primary" />
          <Text size={12.5} weight="700">
            {t('publicProfile.dayStreak', { count: profile.streakDays })}
          </Text>
        </View>
      )}
      <View style={styles.counts}>
        <CountCell
          profile={profile}
          kind="followers"
          count={profile.followers}
          isShown={profile.showFollowers}
        />
        <View style={styles.divider} />
        <CountCell
          profile={profile}
          kind="following"
          count={profile.followingCount}
          isShown={profile.showFollowing}
        />
      </View>
      {profile.isSelf ? (
        <Button
          variant="secondary"
          label={t('publicProfile.yourProfile')}
          onPress={() =>
            navigation.navigate(
              'Main',
              { screen: 'Profile', params: { screen: 'ProfileHome', pop: true } },
              { pop: true },
            )
          }
          style={styles.wide}
        />
      ) : (
        <FollowButton
          icon="add"
          name={profile.displayName}
          following={profile.isFollowing}
          busy={isSaving}
          // Until the profile is there, neither its id nor whether it is followed is known.
          disabled={isLoading}
          onPress={onToggleFollow}
          style={styles.wide}
        />
      )}
    </View>
  );
}

type CellProps = { profile: ScreenProfile; kind: FollowKind; count?: number; isShown: boolean };

function CountCell({
  profile: { username, displayName, isSelf },
  kind,
  count,
  isShown,
}: CellProps) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const styles = useStyles(getStyles);
  const isHidden = !isShown && !isSelf;

  function open() {
    if (!isHidden)
      return navigation.dispatch(
        StackActions.push('UserFollowList', { username, displayName, kind }),
      );
    const reason = kind === 'followers' ? 'hidesFollowers' : 'hidesFollowing';
    showDialog(t('publicProfile.alerts.privateTitle'), t(`publicProfile.alerts.${reason}`));
  }

  return (
    <PressableScale
      accessibilityRole="button"
      hitSlop={{ top: 6, bottom: 6 }}
      onPress={open}
      outerStyle={styles.cell}
    >
      <Text variant="section" size={18} align="center">
        {count?.toLocaleString() ?? NO_FIGURE}
      </Text>
      <Text variant="caption" color="gray" align="center">
        {t(isHidden ? `publicProfile.${kind}Hidden` : `publicProfile.${kind}`)}
      </Text>
    </PressableScale>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    hero: { alignItems: 'center', gap: 5 },
    ring: {
      marginBottom: spacing.xs,
      padding: 3,
      borderWidth: 2,
      borderColor: colors.primary,
      borderRadius: radius.pill,
      backgroundColor: colors.bg,
    },
    line: { flexDirection: 'row', alignItems: 'center', gap: 5, maxWidth: '100%' },
    name: { flexShrink: 1 },
    streak: {
      marginTop: spacing.xs,
      paddingHorizontal: spacing.md,
      paddingVertical: 6,
      borderRadius: radius.pill,
      backgroundColor: colors.cardAlt,
    },
    counts: { flexDirection: 'row', alignItems: 'center', marginVertical: 10 },
    cell: { width: 140 },
    divider: { width: 1, height: 28, backgroundColor: colors.border },
    wide: { alignSelf: 'stretch' },
  });
