/*
 * Shows one video as a pressable 16:9 picture with a play badge, and its category and title below.
 * A press hands the watch address to the system through Linking, so nothing plays inside the card.
 * Picture, length and title are each optional, and the card leaves out or replaces what is
 * missing.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { Linking, StyleSheet, Text, View } from 'react-native';

import { youtubeThumbUrl } from '@/catalog/images';
import { type VideoEntry, videoCategoryLabel, youtubeWatchUrl } from '@/catalog/titleVideos';
import { useI18nLayout } from '@/i18n/useI18nLayout';
import { FrameImage } from '@/ui/FrameImage';
import { PressableScale } from '@/ui/PressableScale';
import { radius, type ThemePalette } from '@/ui/theme';
import { useStyles } from '@/ui/useStyles';

/** Seconds as "2:05". */
function clock(seconds: number): string {
  // Minutes are not split into hours: 125 gives "2:05" and 3725 gives "62:05". Fractions are cut
  // off, so 59.9 gives "0:59".
  return `${Math.floor(seconds / 60)}:${String(Math.floor(seconds % 60)).padStart(2, '0')}`;
}

function openVideo({ youtube_key: key }: VideoEntry): void {
  // Without a key a press does nothing. openURL rejects when the address can't be opened; the
  // empty catch keeps that from becoming an unhandled rejection.
  if (key) Linking.openURL(youtubeWatchUrl(key)).catch(() => {});
}

/** One video; it plays on YouTube. */
export function VideoCard({ video }: { video: VideoEntry }) {
  const styles = useStyles(getStyles);
  const { textAlign } = useI18nLayout();
  // A falsy result switches the card to the film icon on the coloured background.
  const thumbnail = youtubeThumbUrl(video.thumbnail_url, video.youtube_key);
  return (
    <View>
      <PressableScale
        accessibilityRole="button"
        accessibilityLabel={video.title || videoCategoryLabel(video.category)}
        onPress={() => openVideo(video)}
        style={styles.thumbnail}
      >
        {thumbnail ? (
          <FrameImage source={thumbnail} />
        ) : (
          <Ionicons name="film-outline" size={30} color="#FFFFFF" style={styles.noPicture} />
        )}
        <View style={styles.play}>
          <Ionicons name="play" size={22} color="#FFFFFF" />
        </View>
        {video.duration ? (
          <View style={styles.duration}>
            <Text style={styles.durationText}>{clock(video.duration)}</Text>
          </View>
        ) : null}
      </PressableScale>
      <Text style={[styles.category, { textAlign }]}>{videoCategoryLabel(video.category)}</Text>
      {video.title ? (
        <Text style={[styles.title, { textAlign }]} numberOfLines={2}>
          {video.title}
        </Text>
      ) : null}
    </View>
  );
}

/**
 * White and black tones are fixed because they lie on the picture, while the texts below follow
 * the palette. noPicture is absolute so that it doesn't push the play badge off centre. The
 * badge's left padding of 3 moves the triangle 1.5 to the right. The length uses end, not right,
 * to follow the writing direction.
 */
const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    thumbnail: {
      aspectRatio: 16 / 9,
      alignItems: 'center',
      justifyContent: 'center',
      overflow: 'hidden',
      borderRadius: radius.md,
      backgroundColor: '#5B4B8A',
    },
    noPicture: { position: 'absolute', top: 14 },
    play: {
      width: 52,
      height: 52,
      alignItems: 'center',
      justifyContent: 'center',
      paddingLeft: 3,
      borderRadius: 26,
      backgroundColor: 'rgba(0,0,0,0.6)',
    },
    duration: {
      position: 'absolute',
      bottom: 8,
      end: 8,
      paddingHorizontal: 6,
      paddingVertical: 2,
      borderRadius: 6,
      backgroundColor: 'rgba(0,0,0,0.75)',
    },
    durationText: { fontSize: 11, fontWeight: '700', color: '#FFFFFF' },
    category: {
      marginTop: 9,
      fontSize: 11.5,
      fontWeight: '700',
      textTransform: 'capitalize',
      color: colors.gray,
    },
    title: { marginTop: 2, fontSize: 14, lineHeight: 20, fontWeight: '700', color: colors.ink },
  });
