import { useNavigation } from '@react-navigation/native';
import { memo, type PropsWithChildren } from 'react';
import { StyleSheet, View } from 'react-native';

import type { FeaturedVideoRow } from '@/catalog/featuredVideos';
import { gridPosterSize, posterUrl } from '@/catalog/images';
import { formatDuration, videoCategoryLabel } from '@/catalog/titleVideos';
import { usePresentTime, useToday } from '@/core/hooks/usePresentTime';
import { MINUTE_MS } from '@/core/values/calendarDay';
import { localizedUpNextBadge } from '@/home/homeLabels';
import { videoTitleParams } from '@/home/homeLinks';
import { localizedRelativeDateLabel, localizedTimeAgoLabel } from '@/i18n/dateLabels';
import { useTranslation } from '@/i18n/useTranslation';
import type { RecentlyReleasedItem } from '@/tracking/continue/recentlyReleased';
import { openUpNextItem, type UpNextItem, upNextSortDate } from '@/tracking/upcoming/upNextItems';
import { PressableScale } from '@/ui/controls/PressableScale';
import { Icon } from '@/ui/Icon';
import { ImageBadge } from '@/ui/pictures/ImageBadge';
import { Poster } from '@/ui/pictures/Poster';
import { VideoThumbnail } from '@/ui/pictures/VideoThumbnail';
import { Text } from '@/ui/Text';
import { radius, spacing, type ThemePalette, withAlpha } from '@/ui/theme/theme';
import { useTheme } from '@/ui/theme/ThemeProvider';

import { RELEASE_POSTER, UP_NEXT_POSTER, WIDE_PICTURE } from './cardSizes';

type Props<Item> = { item: Item };

function CardFrame({
  width,
  onOpen,
  children,
}: PropsWithChildren<{ width: number; onOpen: () => void }>) {
  return (
    <PressableScale
      accessibilityRole="button"
      dim={0.7}
      hitSlop={0}
      onPress={onOpen}
      style={[styles.card, { width }]}
    >
      {children}
    </PressableScale>
  );
}

function Title({ text, lines }: { text: string | null; lines: number }) {
  return (
    <Text size={13} weight="700" numberOfLines={lines} style={styles.title}>
      {text}
    </Text>
  );
}

function Caption({ text }: { text: string | null }) {
  return text ? (
    <Text variant="caption" color="gray" numberOfLines={1}>
      {text}
    </Text>
  ) : null;
}

function upNextBadgeColors(badge: string, { primary, onPrimary }: ThemePalette) {
  return badge === 'Release'
    ? { bg: primary, text: onPrimary, borderColor: 'transparent' }
    : { bg: withAlpha(primary, 0.14), text: primary, borderColor: withAlpha(primary, 0.35) };
}

/** A coming episode or film of the library. */
export const UpNextCard = memo(function UpNextCard({ item }: Props<UpNextItem>) {
  const navigation = useNavigation();
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { bg, text, borderColor } = upNextBadgeColors(item.badge, colors);
  const day = localizedRelativeDateLabel(t, upNextSortDate(item), useToday());
  return (
    <CardFrame width={UP_NEXT_POSTER.width} onOpen={() => openUpNextItem(navigation, item)}>
      <Poster
        {...UP_NEXT_POSTER}
        uri={posterUrl(item.poster_path, gridPosterSize)}
        radius={radius.md}
        recyclingKey={item.key}
        fallback={null}
      >
        <ImageBadge
          label={day.toUpperCase()}
          corner="top-start"
          color="onPrimary"
          background="primary"
        />
        <View style={styles.clock}>
          <Icon name="time-outline" size={15} color="#FFFFFF" />
        </View>
      </Poster>
      <Title text={item.title} lines={2} />
      <Caption text={item.subtitle} />
      <View style={[styles.type, { backgroundColor: bg, borderColor }]}>
        <Text size={10.5} weight="700" color={text}>
          {localizedUpNextBadge(t, item.badge)}
        </Text>
      </View>
    </CardFrame>
  );
});

export const RecentReleaseCard = memo(function RecentReleaseCard({
  item,
}: Props<RecentlyReleasedItem>) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const now = new Date(usePresentTime(MINUTE_MS));
  function open() {
    const { id, tmdb_id, media_type, title, poster_path } = item;
    navigation.navigate('ShowDetail', { item: { id, tmdb_id, media_type, title, poster_path } });
  }
  return (
    <CardFrame width={RELEASE_POSTER.width} onOpen={open}>
      <Poster
        {...RELEASE_POSTER}
        uri={posterUrl(item.poster_path, gridPosterSize)}
        radius={radius.md}
        recyclingKey={item.key}
        fallback={null}
      >
        {!!item.score && <ImageBadge icon="star" label={item.score} corner="top-start" inset={6} />}
      </Poster>
      <Title text={item.title} lines={2} />
      <Caption text={item.episodeLabel} />
      <Caption text={localizedTimeAgoLabel(t, item.publishedAt, now)} />
    </CardFrame>
  );
});

/** A featured video. Its category and kind are English in every locale. */
export const TrailerCard = memo(function TrailerCard({ video }: { video: FeaturedVideoRow }) {
  const navigation = useNavigation();
  return (
    <CardFrame
      width={WIDE_PICTURE.width}
      onOpen={() => navigation.navigate('ShowDetail', videoTitleParams(video))}
    >
      <VideoThumbnail
        {...WIDE_PICTURE}
        uri={video.thumbnail_url}
        recyclingKey={video.id}
        duration={formatDuration(video.duration)}
      >
        <ImageBadge
          label={videoCategoryLabel(video.category).toUpperCase()}
          corner="top-start"
          inset={7}
        />
      </VideoThumbnail>
      <Title text={video.title} lines={1} />
      <Caption text={video.media_type === 'movie' ? 'Movie' : 'TV Show'} />
    </CardFrame>
  );
});

const styles = StyleSheet.create({
  card: { gap: 2 },
  title: { marginTop: 6 },
  clock: {
    position: 'absolute',
    top: spacing.sm,
    end: spacing.sm,
    width: 26,
    height: 26,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.pill,
    backgroundColor: 'rgba(0,0,0,0.45)',
  },
  type: {
    alignSelf: 'flex-start',
    marginTop: spacing.xs,
    paddingHorizontal: spacing.sm,
    paddingVertical: 2,
    borderWidth: 1,
    borderRadius: radius.pill,
  },
});
