import { useNavigation } from '@react-navigation/native';
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';

import { epCode } from '@/catalog/episodeKeys';
import { posterUrl } from '@/catalog/images';
import { useMinuteSince } from '@/core/hooks/usePresentTime';
import type { ActivityGroup } from '@/gamification/activity/activityGroups';
import { openActivity } from '@/gamification/activity/ActivityRow';
import {
  activityConfig,
  activityTint,
  activityTypeLabel,
} from '@/gamification/activity/activityTypes';
import { localizedTimeAgoLabel } from '@/i18n/dateLabels';
import { useTranslation } from '@/i18n/useTranslation';
import { PressableScale } from '@/ui/controls/PressableScale';
import { Icon } from '@/ui/Icon';
import { ImageBadge } from '@/ui/pictures/ImageBadge';
import { Poster } from '@/ui/pictures/Poster';
import { Text } from '@/ui/Text';
import { radius, spacing, type ThemePalette } from '@/ui/theme/theme';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { useStyles } from '@/ui/theme/useStyles';

import { ACTIVITY_CARD_WIDTH } from './cardSizes';

/** The leading action of a group of recent activity, over the title's poster. */
export const TimelineCard = memo(function TimelineCard({ group }: { group: ActivityGroup }) {
  const { primary: entry } = group;
  const navigation = useNavigation();
  const { t } = useTranslation();
  const { colors } = useTheme();
  const styles = useStyles(getStyles);
  const { icon } = activityConfig(entry.type);
  const tint = activityTint(entry.type, colors);
  const artworkBadge = epCode(entry.season, entry.episode);
  const age = localizedTimeAgoLabel(t, entry.at, useMinuteSince(entry.at));
  const kind = t(entry.media_type === 'movie' ? 'home.movie' : 'home.tvShow');

  return (
    <PressableScale
      accessibilityRole="button"
      hitSlop={0}
      onPress={() => openActivity(navigation, entry)}
      style={styles.card}
    >
      <Poster
        uri={posterUrl(entry.poster_path, 'w342')}
        height={188}
        radius={radius.md}
        fallback={null}
      >
        <View style={styles.shade} />
        <View style={[styles.disc, { backgroundColor: tint }]}>
          <Icon name={icon} size={16} color="#FFFFFF" />
        </View>
        {!!age && <ImageBadge label={age} corner="top-end" background="rgba(0,0,0,0.4)" />}
        {!!artworkBadge && <ImageBadge label={artworkBadge} corner="bottom-start" />}
      </Poster>
      <View style={[styles.line, styles.type]}>
        <Icon name={icon} size={13} color={tint} />
        <Text variant="caption" weight="700" color={tint} numberOfLines={1} style={styles.label}>
          {activityTypeLabel(t, entry.type)}
        </Text>
      </View>
      <Text weight="700" numberOfLines={2}>
        {entry.title}
      </Text>
      {entry.rating == null ? (
        <Text variant="caption" color="gray" numberOfLines={1}>
          {artworkBadge || entry.episode_name || kind}
        </Text>
      ) : (
        <View style={styles.line}>
          <Icon name="star" size={12} color="primary" />
          <Text variant="caption" latin>
            {entry.rating}
            <Text color="gray">/10</Text>
          </Text>
        </View>
      )}
    </PressableScale>
  );
});

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    card: {
      width: ACTIVITY_CARD_WIDTH,
      gap: 3,
      padding: spacing.sm,
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: radius.lg,
      backgroundColor: colors.card,
    },
    shade: { ...StyleSheet.absoluteFill, backgroundColor: 'rgba(0,0,0,0.12)' },
    disc: {
      position: 'absolute',
      top: spacing.sm,
      start: spacing.sm,
      width: 30,
      height: 30,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: radius.pill,
    },
    line: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
    type: { marginTop: 5 },
    label: { flexShrink: 1 },
  });
