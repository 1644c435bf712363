import { useNavigation } from '@react-navigation/native';
import { StyleSheet, View } from 'react-native';
import type { SharedValue } from 'react-native-reanimated';

import { monthYearLabel } from '@/catalog/englishDateLabels';
import { posterUrl } from '@/catalog/images';
import { useTranslation } from '@/i18n/useTranslation';
import { avatarLetter, CameraBadge, ProfilePhoto } from '@/profile/ProfilePhoto';
import { Button } from '@/ui/controls/Button';
import { PressableScale } from '@/ui/controls/PressableScale';
import { NO_FIGURE } from '@/ui/formatCompact';
import { Icon } from '@/ui/Icon';
import { SCALE } from '@/ui/motion/motion';
import { ProfileBackdrop } from '@/ui/pictures/ProfileBackdrop';
import { StatRing } from '@/ui/rings/StatRing';
import { useScreenTopInset } from '@/ui/screen/insets';
import { Text } from '@/ui/Text';
import { spacing, type ThemePalette } from '@/ui/theme/theme';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { useStyles } from '@/ui/theme/useStyles';

import { COVER_HEIGHT, COVER_OVERLAP } from './hubLayout';
import type { ProfileHub } from './useProfileHub';

/** The cover, the photo inside its ring of this week's active days, and the names. */
export function ProfileHeader({ hub, scrollY }: { hub: ProfileHub; scrollY: SharedValue<number> }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const styles = useStyles(getStyles);
  const topInset = useScreenTopInset(0);
  const { profile } = hub;
  const { isBusy } = hub.changeAvatarQuick;

  return (
    <View>
      <View style={{ height: COVER_HEIGHT + topInset }}>
        <ProfileBackdrop
          imageUrl={posterUrl(profile.backdrop_path, 'w1280')}
          scrollY={scrollY}
          fadeTo={colors.bg}
        />
        <Button
          size="small"
          pill
          icon="image-outline"
          color="#FFFFFF"
          label={t('profile.changeCover')}
          accessibilityLabel={t('profile.changeCoverPhoto')}
          scaleTo={SCALE.pressIcon}
          onPress={hub.openBackdropPicker}
          style={[styles.changeCover, { top: topInset + 10 }]}
        />
      </View>

      <View style={styles.identity}>
        <PressableScale
          accessibilityRole="button"
          accessibilityState={{ busy: isBusy, disabled: isBusy }}
          disabled={isBusy}
          onPress={() => void hub.changeAvatarQuick.run()}
        >
          <StatRing
            size={84}
            strokeWidth={3.5}
            progress={hub.data.activity?.weeklyGoalPct ?? 0}
            color={colors.primary}
            trackColor={colors.border}
          >
            <ProfilePhoto
              uri={profile.avatar_url}
              letter={avatarLetter(profile.display_name, profile.username)}
              size={72}
              label={t('profile.changeProfilePhoto')}
            />
          </StatRing>
          <CameraBadge size={28} busy={isBusy} />
        </PressableScale>

        <View style={styles.names}>
          <Text variant="title" size={20} heading={1} numberOfLines={1}>
            {profile.display_name || profile.username || NO_FIGURE}
          </Text>
          <Text color="gray" numberOfLines={1} latin>
            {`@${profile.username || 'username'}`}
          </Text>
          {!!profile.bio && (
            <Text size={13} numberOfLines={3} style={styles.bio}>
              {profile.bio}
            </Text>
          )}
          <View style={styles.joined}>
            <Icon name="calendar-outline" size={13} color="gray" />
            <Text variant="caption" color="gray" numberOfLines={1} style={styles.joinedText}>
              {t('profile.joined', { date: monthYearLabel(hub.user?.created_at) })}
            </Text>
          </View>
          <View style={styles.edit}>
            <Button
              variant="outline"
              size="small"
              pill
              label={t('profile.editProfile')}
              scaleTo={SCALE.pressIcon}
              onPress={hub.openEditProfile}
            />
          </View>
        </View>
      </View>
    </View>
  );
}

/** The follower counts and the way to the public profile, which both need a username. */
export function SocialPanel({ hub }: { hub: ProfileHub }) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const styles = useStyles(getStyles);
  const { profile } = hub;
  const { social } = hub.data;
  const { username } = profile;
  const displayName = profile.display_name || username;

  const openList = (kind: 'following' | 'followers') =>
    username
      ? () => navigation.navigate('UserFollowList', { username, displayName, kind })
      : undefined;

  function openPreview() {
    const seed = { username, displayName, avatarUrl: profile.avatar_url, bio: profile.bio ?? '' };
    navigation.navigate('PublicProfile', { username, profile: { id: hub.user?.id, ...seed } });
  }

  return (
    <View style={styles.social}>
      <View style={styles.cells}>
        <SocialCell
          value={social?.following}
          label={t('profile.social.following')}
          onPress={openList('following')}
        />
        <View style={styles.divider} />
        <SocialCell
          value={social?.followers}
          label={t('profile.social.followers')}
          onPress={openList('followers')}
        />
        <View style={styles.divider} />
        <SocialCell
          value={social?.comments}
          label={t('profile.social.comments')}
          onPress={() => navigation.navigate('MyComments')}
        />
      </View>

      <Button
        variant="secondary"
        icon="eye-outline"
        label={t('profile.previewPublicProfile')}
        disabled={!username}
        onPress={openPreview}
        style={styles.preview}
      />
    </View>
  );
}

type CellProps = { value: number | undefined; label: string; onPress?: () => void };

function SocialCell({ value, label, onPress }: CellProps) {
  const styles = useStyles(getStyles);
  return (
    <PressableScale
      accessibilityRole="button"
      scaleTo={SCALE.pressIcon}
      hitSlop={{ top: 6, bottom: 6 }}
      disabled={!onPress}
      onPress={onPress}
      outerStyle={styles.cell}
    >
      <Text variant="section" size={18} align="center">
        {value?.toLocaleString() ?? NO_FIGURE}
      </Text>
      <Text variant="caption" color="gray" align="center">
        {label}
      </Text>
    </PressableScale>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    changeCover: {
      position: 'absolute',
      end: spacing.lg,
      borderColor: 'rgba(255,255,255,0.2)',
      backgroundColor: 'rgba(0,0,0,0.5)',
    },
    identity: {
      flexDirection: 'row',
      alignItems: 'flex-start',
      gap: spacing.lg,
      marginTop: -COVER_OVERLAP,
      paddingHorizontal: spacing.lg,
      paddingBottom: spacing.lg,
    },
    // Starts below the part of the cover that is still dark in the light theme.
    names: { flex: 1, gap: 3, paddingTop: COVER_OVERLAP - 6 },
    bio: { marginTop: 2, lineHeight: 19 },
    joined: { flexDirection: 'row', alignItems: 'center', gap: 5, marginTop: 2 },
    joinedText: { flexShrink: 1 },
    edit: { flexDirection: 'row', marginTop: spacing.sm },
    social: { gap: spacing.lg },
    cells: { flexDirection: 'row', alignItems: 'center' },
    cell: { flex: 1 },
    divider: { width: 1, height: 28, backgroundColor: colors.border },
    preview: { minHeight: 44 },
  });
