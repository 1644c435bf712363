import { StyleSheet, View } from 'react-native';

import { posterUrl } from '@/catalog/images';
import { useMinuteSince } from '@/core/hooks/usePresentTime';
import { NOTIFICATION_TYPES } from '@/core/notifications/deliveryRules';
import { recordOf } from '@/core/values/jsonValues';
import { localizedTimeAgoLabel } from '@/i18n/dateLabels';
import { useTranslation } from '@/i18n/useTranslation';
import type { NotificationRecord } from '@/notifications/inbox';
import {
  isBadgeNotification,
  isFeedNotification,
  isFollowerNotification,
  isGroupNotification,
  isLinkNotification,
  isWatchFeedbackNotification,
  nonEmptyText,
} from '@/notifications/pushPayload';
import { PressableScale } from '@/ui/controls/PressableScale';
import { Icon } from '@/ui/Icon';
import type { IconName } from '@/ui/iconName';
import { useLineLimit } from '@/ui/largeText';
import { Avatar } from '@/ui/pictures/Avatar';
import { Poster } from '@/ui/pictures/Poster';
import { UnreadDot } from '@/ui/states/UnreadDot';
import { Text } from '@/ui/Text';
import { spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import { localizedWatchFeedback } from './inboxTexts';

const THUMBNAIL_WIDTH = 42;

type Props = { row: NotificationRecord; wasUnread: boolean; onPress: () => void };

export function NotificationRow({ row, wasUnread, onPress }: Props) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const now = useMinuteSince(row.created_at);
  const { title, body } = isWatchFeedbackNotification(row) ? localizedWatchFeedback(t, row) : row;
  return (
    <PressableScale accessibilityRole="button" hitSlop={0} onPress={onPress} style={styles.row}>
      <Thumbnail row={row} />
      <View style={styles.texts}>
        <Text size={14} weight={wasUnread ? '800' : '600'} numberOfLines={useLineLimit()}>
          {title}
        </Text>
        {!!body && (
          <Text size={12.5} color="gray" numberOfLines={2}>
            {body}
          </Text>
        )}
        <Text variant="caption" color="gray">
          {localizedTimeAgoLabel(t, row.created_at, now)}
        </Text>
      </View>
      {wasUnread && <UnreadDot />}
    </PressableScale>
  );
}

/** The glyph of an entry that is not about a title. */
function categoryGlyph(row: NotificationRecord): IconName | null {
  if (isLinkNotification(row)) return 'megaphone-outline';
  if (isFollowerNotification(row)) return 'person-outline';
  if (row.type === NOTIFICATION_TYPES.FEED_COMMENT) return 'chatbubble-outline';
  if (isFeedNotification(row)) return 'heart-outline';
  if (isGroupNotification(row)) return 'people-outline';
  return isBadgeNotification(row) ? 'ribbon-outline' : null;
}

function Thumbnail({ row }: { row: NotificationRecord }) {
  const styles = useStyles(getStyles);
  const avatar = nonEmptyText(recordOf(row.payload).avatar_url);
  const poster = posterUrl(row.poster_path, 'w185');
  const category = categoryGlyph(row);
  const glyph = (
    <Icon
      name={category ?? (row.media_type === 'movie' ? 'film-outline' : 'tv-outline')}
      size={18}
      color={category ? 'primary' : 'gray'}
    />
  );
  if (avatar || (!poster && (isFollowerNotification(row) || isFeedNotification(row)))) {
    return <Avatar uri={avatar} size={THUMBNAIL_WIDTH} fallback={glyph} style={styles.tile} />;
  }
  return (
    <Poster
      uri={poster}
      width={THUMBNAIL_WIDTH}
      radius={8}
      fallback={glyph}
      style={[styles.tile, !poster && isBadgeNotification(row) && styles.badgeTile]}
    />
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    row: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: spacing.md,
      paddingVertical: spacing.sm,
    },
    texts: { flex: 1, gap: 3 },
    tile: { backgroundColor: colors.card },
    badgeTile: { borderWidth: StyleSheet.hairlineWidth, borderColor: colors.border },
  });
