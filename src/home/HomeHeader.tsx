import { useNavigation } from '@react-navigation/native';
import { StyleSheet, View } from 'react-native';

import { readStoredSession } from '@/core/backend/storedSession';
import { useFocusLoad } from '@/core/loading/useFocusLoad';
import { clearBadge, setBadgeCount } from '@/core/notifications/localNotifications';
import { getUnreadCountFresh } from '@/notifications/inbox';
import { IconButton } from '@/ui/controls/IconButton';
import { PressableScale } from '@/ui/controls/PressableScale';
import { SCALE } from '@/ui/motion/motion';
import { VondrelLogo } from '@/ui/pictures/VondrelLogo';
import { Text } from '@/ui/Text';
import { radius, spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import { displayName } from './homeLabels';

const BUTTON = { iconSize: 21, background: 'card' };

async function loadUserName(): Promise<string> {
  const session = await readStoredSession();
  return session ? displayName(session.user) : '';
}

/** The logo and the ways to search, feedback, the inbox and the profile. English in every locale. */
export function HomeHeader({ onFeedback }: { onFeedback: () => void }) {
  const navigation = useNavigation();
  const styles = useStyles(getStyles);
  const { data: name } = useFocusLoad(loadUserName);
  const { data: unread, setData: setUnread } = useFocusLoad(getUnreadCountFresh, {
    tag: '[Home] unread count failed:',
    initial: 0,
    onLoad: (count) => void setBadgeCount(count),
  });

  function openInbox() {
    setUnread(0);
    void clearBadge();
    navigation.navigate('NotificationCenter');
  }

  return (
    <View style={styles.row}>
      <VondrelLogo style={styles.logo} />
      <IconButton
        {...BUTTON}
        icon="search-outline"
        label="Search"
        onPress={() => navigation.navigate('Explore')}
      />
      <IconButton
        {...BUTTON}
        icon="chatbubble-ellipses-outline"
        label="Send feedback"
        onPress={onFeedback}
      />
      <View>
        <IconButton
          {...BUTTON}
          icon="notifications-outline"
          label={unread ? `Notifications, ${unread} unread` : 'Notifications'}
          onPress={openInbox}
        />
        {unread > 0 && (
          <View aria-hidden style={styles.unread}>
            <Text size={9.5} weight="800" color="#FFFFFF" latin>
              {unread > 9 ? '9+' : unread}
            </Text>
          </View>
        )}
      </View>
      {name === undefined ? (
        <View style={styles.avatar} />
      ) : (
        <PressableScale
          accessibilityRole="button"
          accessibilityLabel={name ? `Profile, ${name}` : 'Profile'}
          scaleTo={SCALE.pressIcon}
          hitSlop={4}
          onPress={() => navigation.navigate('Profile')}
          style={styles.avatar}
        >
          <Text size={15} weight="800" color="onPrimary">
            {[...name][0] ?? '•'}
          </Text>
        </PressableScale>
      )}
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    row: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: spacing.sm,
      paddingHorizontal: spacing.lg,
      paddingBottom: spacing.md,
    },
    logo: { marginEnd: 'auto' },
    unread: {
      position: 'absolute',
      pointerEvents: 'none',
      top: -2,
      end: -2,
      minWidth: 16,
      height: 16,
      alignItems: 'center',
      justifyContent: 'center',
      paddingHorizontal: 3,
      borderRadius: radius.pill,
      backgroundColor: colors.danger,
    },
    avatar: {
      width: 36,
      height: 36,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: radius.pill,
      backgroundColor: colors.primary,
    },
  });
