import { useNavigation } from '@react-navigation/native';
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';

import { epCode } from '@/catalog/episodeKeys';
import { getCachedEpisodeStill, getEpisodeStill } from '@/catalog/episodeStills';
import { localizedEpisodeName } from '@/catalog/localizedEpisodeName';
import { useFocusLoad } from '@/core/loading/useFocusLoad';
import { leadingCode } from '@/i18n/leadingCode';
import { useI18nLayout } from '@/i18n/useI18nLayout';
import { useTranslation } from '@/i18n/useTranslation';
import { PlaybackSeekBar } from '@/playback/PlaybackSeekBar';
import { RowPlaybackButton } from '@/playback/RowPlaybackButton';
import { useRowSession } from '@/playback/useRowSession';
import { AskAiButton } from '@/taste/ask/AskAiButton';
import type { LibraryTvRow } from '@/tracking/libraryRow';
import { withEffectiveUpNext } from '@/tracking/progress/effectiveUpNext';
import { canCheckUpNext } from '@/tracking/progress/releaseRules';
import { releasedProgress } from '@/tracking/progress/statusRules';
import { openUpNextItem } from '@/tracking/upcoming/upNextItems';
import { PressableScale } from '@/ui/controls/PressableScale';
import { QuickCheckButton } from '@/ui/controls/QuickCheckButton';
import { PopScale } from '@/ui/motion/PopScale';
import { ImageBadge } from '@/ui/pictures/ImageBadge';
import { Poster } from '@/ui/pictures/Poster';
import { Text } from '@/ui/Text';
import { radius, spacing } from '@/ui/theme/theme';

import { WIDE_PICTURE } from './cardSizes';

const LINE_HEIGHT = 15;
/** How far the seek bar's touch area reaches over the still. */
const SEEK_OVERLAP = 5;

type Props = {
  row: LibraryTvRow;
  askAi: boolean;
  /** A tick of this row is starting. */
  isChecking: boolean;
  onCheck: (row: LibraryTvRow) => void;
  /** A timed viewing ran to its end and ticked the episode. */
  onTicked: () => void;
};

/** A series to continue: the still of its next episode, with buttons to tick or play it. */
export const TrackCard = memo(function TrackCard(props: Props) {
  const { row, askAi, isChecking, onCheck, onTicked } = props;
  const { t, language } = useTranslation();
  const { rtl } = useI18nLayout();
  const navigation = useNavigation();
  const {
    up_next_season: season,
    up_next_episode: episode,
    up_next_episode_name: storedName,
  } = withEffectiveUpNext(row);
  const { session, changeSession } = useRowSession({ id: row.id, season, episode });
  // Home stays mounted, so an image that could not be found is looked up again at the next visit.
  const still = useFocusLoad(() => getEpisodeStill(row.tmdb_id, season, episode), {
    key: [row.tmdb_id, season, episode],
  });
  const canTick = canCheckUpNext(row);
  const code = epCode(season, episode);
  const name = storedName && localizedEpisodeName(storedName, { episodeNumber: episode, language });
  const open = () => openUpNextItem(navigation, row);

  return (
    <View style={styles.card}>
      <PopScale trigger={row.watched_count}>
        {/* The texts below are the same link for screen readers and the keyboard. */}
        <PressableScale accessible={false} tabIndex={-1} hitSlop={0} scaleTo={1} onPress={open}>
          <Poster
            {...WIDE_PICTURE}
            uri={still.data ?? getCachedEpisodeStill(row.tmdb_id, season, episode)}
            radius={radius.md}
            fallback={null}
          />
        </PressableScale>
        <View style={styles.centre}>
          <RowPlaybackButton
            size={32}
            watchlistId={row.id}
            session={session}
            canPlay={canTick}
            playLabel={code}
            title={row.title}
            onChange={changeSession}
            onTicked={onTicked}
          />
        </View>
        <View style={styles.corner}>
          <ImageBadge
            label={`${Math.round(releasedProgress(row).pct * 100)}%`}
            color="onPrimary"
            background="primary"
          />
          <AskAiButton row={row} session={session} enabled={askAi} style={styles.askAi} />
        </View>
        {canTick && (
          <View style={styles.tickArea}>
            <QuickCheckButton
              busy={isChecking}
              iconColor="#FFFFFF"
              accessibilityLabel={t('home.continueCard.markWatchedAria', {
                label: [row.title, code].filter(Boolean).join(' '),
              })}
              onPress={() => onCheck(row)}
              style={styles.tick}
            />
          </View>
        )}
      </PopScale>
      <PlaybackSeekBar session={session} onSeeked={changeSession} compact style={styles.seek} />
      <PressableScale
        accessibilityRole="button"
        hitSlop={0}
        dim={0.7}
        onPress={open}
        style={[styles.texts, !session && styles.underStill]}
      >
        <Text weight="700" numberOfLines={1}>
          {row.title}
        </Text>
        <Text
          variant="caption"
          color="gray"
          numberOfLines={session ? 1 : 2}
          style={[styles.episode, !session && styles.twoLines]}
        >
          {code && [leadingCode(code, rtl), name].filter(Boolean).join(' · ')}
        </Text>
      </PressableScale>
    </View>
  );
});

const styles = StyleSheet.create({
  card: { width: WIDE_PICTURE.width },
  centre: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    pointerEvents: 'box-none',
  },
  corner: {
    position: 'absolute',
    top: 6,
    start: spacing.sm,
    height: 30,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    pointerEvents: 'box-none',
  },
  askAi: { borderRadius: radius.pill, backgroundColor: 'rgba(0,0,0,0.55)' },
  // Takes the second tap of a double tap, which would pass the busy button and open the title.
  tickArea: {
    position: 'absolute',
    top: 0,
    end: 0,
    padding: 6,
    paddingStart: 10,
    paddingBottom: 10,
  },
  tick: {
    borderWidth: 1.5,
    borderColor: 'rgba(255,255,255,0.8)',
    backgroundColor: 'rgba(0,0,0,0.35)',
  },
  // The seek bar takes the room of the gap and of the second line, so the rail keeps its height.
  seek: { marginTop: -SEEK_OVERLAP },
  texts: { gap: 2 },
  underStill: { paddingTop: spacing.sm },
  episode: { lineHeight: LINE_HEIGHT },
  twoLines: { minHeight: 2 * LINE_HEIGHT },
});
