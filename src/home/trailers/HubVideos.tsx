import { StyleSheet, View } from 'react-native';

import type { FeaturedVideoRow } from '@/catalog/featuredVideos';
import { isTrailerNew } from '@/catalog/newTrailers';
import { formatDuration } from '@/catalog/titleVideos';
import { usePresentTime } from '@/core/hooks/usePresentTime';
import { MINUTE_MS } from '@/core/values/calendarDay';
import { useTranslation } from '@/i18n/useTranslation';
import { DASHBOARD_CONFIG } from '@/tracking/dashboard/dashboardConfig';
import { IconButton } from '@/ui/controls/IconButton';
import { PressableScale } from '@/ui/controls/PressableScale';
import { useLineLimit } from '@/ui/largeText';
import { ImageBadge } from '@/ui/pictures/ImageBadge';
import { Poster } from '@/ui/pictures/Poster';
import { PlayMark, VideoThumbnail } from '@/ui/pictures/VideoThumbnail';
import { Text } from '@/ui/Text';
import { radius, spacing } from '@/ui/theme/theme';

import { trailerSubLine } from './trailerLabels';

type Props = { video: FeaturedVideoRow; onOpen: () => void };

export function FeaturedHero({ video, onOpen }: Props) {
  const { t } = useTranslation();
  const now = new Date(usePresentTime(MINUTE_MS));
  return (
    <PressableScale accessibilityRole="button" dim={0.9} scaleTo={0.98} onPress={onOpen}>
      <Poster uri={video.thumbnail_url} height={190} radius={radius.lg} fallback={null}>
        <View style={styles.veil}>
          <Text size={19} weight="800" color="#FFFFFF" numberOfLines={useLineLimit()}>
            {video.title}
          </Text>
          <Text size={12.5} color="#FFFFFF" style={styles.capitalized}>
            {trailerSubLine(t, video, now)}
          </Text>
          <View style={styles.playRow}>
            <PlayMark size={32} />
            <Text weight="700" color="#FFFFFF">
              {formatDuration(video.duration)}
            </Text>
          </View>
        </View>
        <ImageBadge
          label={t('trailers.featured')}
          corner="top-start"
          inset={12}
          color="onPrimary"
          background="primary"
        />
      </Poster>
    </PressableScale>
  );
}

export function VideoListItem({ video, onOpen, onAdd }: Props & { onAdd: () => void }) {
  const { t } = useTranslation();
  const nowMs = usePresentTime(MINUTE_MS);
  const kind = t(video.media_type === 'movie' ? 'home.movie' : 'home.tvShow');
  return (
    <View style={styles.row}>
      <PressableScale
        accessibilityRole="button"
        dim={0.85}
        hitSlop={0}
        onPress={onOpen}
        outerStyle={styles.fill}
        style={styles.row}
      >
        <VideoThumbnail
          uri={video.thumbnail_url}
          width={130}
          height={74}
          radius={radius.sm}
          playSize={28}
          duration={formatDuration(video.duration)}
        />
        <View style={styles.texts}>
          {isTrailerNew(video, { windowDays: DASHBOARD_CONFIG.trailers.newWindowDays, nowMs }) && (
            <View style={styles.row}>
              <ImageBadge label={t('trailers.new')} color="onPrimary" background="primary" />
            </View>
          )}
          <Text size={14} weight="700" numberOfLines={useLineLimit()}>
            {video.title}
          </Text>
          <Text variant="caption" color="gray" numberOfLines={2} style={styles.capitalized}>
            {`${trailerSubLine(t, video, new Date(nowMs))} · ${kind}`}
          </Text>
        </View>
      </PressableScale>
      <IconButton
        icon="add-circle-outline"
        label={t('trailers.addToPlaylist')}
        accessibilityHint={video.title ?? undefined}
        size={28}
        iconSize={26}
        color={video.youtube_key ? 'primary' : 'gray'}
        disabled={!video.youtube_key}
        onPress={onAdd}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  veil: {
    ...StyleSheet.absoluteFill,
    justifyContent: 'flex-end',
    gap: 2,
    padding: spacing.lg,
    backgroundColor: 'rgba(0,0,0,0.35)',
  },
  playRow: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm, marginTop: spacing.sm },
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  fill: { flex: 1 },
  texts: { flex: 1, gap: 3 },
  capitalized: { textTransform: 'capitalize' },
});
