import { memo } from 'react';
import { StyleSheet, View } from 'react-native';

import { epCode } from '@/catalog/episodeKeys';
import { useTranslation } from '@/i18n/useTranslation';
import { PlaybackSeekBar } from '@/playback/PlaybackSeekBar';
import { RowPlaybackButton } from '@/playback/RowPlaybackButton';
import { useRowSession } from '@/playback/useRowSession';
import { AskAiButton } from '@/taste/ask/AskAiButton';
import type { LibraryTvRow } from '@/tracking/libraryRow';
import { resolveEffectiveUpNext } from '@/tracking/progress/effectiveUpNext';
import { canCheckUpNext } from '@/tracking/progress/releaseRules';
import { PressableScale } from '@/ui/controls/PressableScale';
import { QuickCheckButton } from '@/ui/controls/QuickCheckButton';
import { Icon } from '@/ui/Icon';
import { useTextWidth } from '@/ui/largeText';
import type { ThemePalette } from '@/ui/theme/theme';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { useStyles } from '@/ui/theme/useStyles';

import { RowPoster } from './RowPoster';
import { ShowCardTexts } from './ShowCardTexts';

const POSTER_WIDTH = 56;
const GAP = 10;
const CONTROL = 34;
/** Enough for "S01 | E03 +10" at the normal text size. */
const MIN_TEXT_WIDTH = 84;

type Props<Row extends LibraryTvRow> = {
  item: Row;
  onOpen?: (row: Row) => void;
  onOpenEpisode?: (row: Row) => void;
  /** Ticks the next episode. */
  onBump?: (row: Row) => void;
  /** A tick of this row is starting. */
  bumpBusy?: boolean;
  /** "history" shows the episode watched last, dimmed and with a fixed check mark. */
  variant?: 'default' | 'history';
  /** The member may ask the AI about the series. */
  askAi?: boolean;
  /** A timed viewing ran to its end and ticked the episode. */
  onTicked?: () => void;
};

/** A series in progress, with its next episode and buttons to tick or play it. */
function Card<Row extends LibraryTvRow>({
  item,
  onOpen,
  onOpenEpisode,
  onBump,
  bumpBusy = false,
  variant = 'default',
  askAi = false,
  onTicked,
}: Props<Row>) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const styles = useStyles(getStyles);
  const isHistory = variant === 'history';
  const upNext = item.media_type === 'tv' ? resolveEffectiveUpNext(item) : null;
  const { season, episode } = upNext ?? {};
  const canTick = !isHistory && canCheckUpNext(item);
  const { session, changeSession } = useRowSession({ id: item.id, season, episode });
  const code = epCode(season, episode);
  const total = item.total_episodes ?? 0;
  const isAllCounted = total > 0 && (item.watched_count ?? 0) >= total;
  // Where the texts have less room beside the controls, these move below them.
  const minWidth = POSTER_WIDTH + GAP + useTextWidth(MIN_TEXT_WIDTH);

  return (
    <View style={styles.card}>
      <View style={[styles.area, { minWidth }]}>
        <PressableScale
          onPress={onOpen && (() => onOpen(item))}
          hitSlop={4}
          // A link, because a button must not contain the episode's button.
          accessibilityRole="link"
          style={[styles.press, isHistory && styles.dimmed]}
        >
          <RowPoster
            row={item}
            width={POSTER_WIDTH}
            height={78}
            style={!item.poster_path && styles.noPoster}
            fallback={<Icon name="film-outline" size={22} color="#FFFFFF" />}
          />
          <ShowCardTexts
            row={item}
            upNext={upNext}
            isHistory={isHistory}
            onOpenEpisode={onOpenEpisode as (row: LibraryTvRow) => void}
          />
        </PressableScale>
      </View>
      <View style={styles.controls}>
        {!isHistory && <AskAiButton row={item} session={session} enabled={askAi} />}
        {canTick ? (
          <QuickCheckButton
            size={CONTROL}
            onPress={onBump && (() => onBump(item))}
            busy={bumpBusy}
            disabled={bumpBusy}
            accessibilityLabel={t('showDetail.seasons.markWatched')}
            accessibilityHint={[item.title, code].filter(Boolean).join(', ')}
            {...(isAllCounted && {
              style: { backgroundColor: colors.accent },
              iconColor: '#FFFFFF',
            })}
          />
        ) : isHistory ? (
          <View style={[styles.mark, styles.watched]}>
            <Icon name="checkmark" size={20} color="#FFFFFF" />
          </View>
        ) : (
          upNext && (
            <View style={[styles.mark, styles.waiting]}>
              <Icon name="time-outline" size={18} color="gray" />
            </View>
          )
        )}
        {!isHistory && (canTick || session) && (
          <RowPlaybackButton
            size={CONTROL}
            watchlistId={item.id}
            session={session}
            onChange={changeSession}
            canPlay={canTick}
            onTicked={onTicked}
            playLabel={code ?? item.title}
            title={item.title}
          />
        )}
      </View>
      {!isHistory && session && (
        <PlaybackSeekBar session={session} onSeeked={changeSession} compact style={styles.seek} />
      )}
    </View>
  );
}

// Lists re-render all their rows while they scroll; only changed ones need it.
export const ShowCard = memo(Card) as typeof Card;

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    card: {
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignItems: 'center',
      justifyContent: 'flex-end',
      columnGap: GAP,
      rowGap: 4,
      padding: 10,
      borderRadius: 16,
      borderWidth: 1,
      borderColor: colors.border,
      backgroundColor: colors.card,
    },
    area: { flex: 1 },
    press: { flexDirection: 'row', alignItems: 'center', gap: GAP },
    dimmed: { opacity: 0.55 },
    controls: { flexDirection: 'row', alignItems: 'center', gap: GAP },
    noPoster: { backgroundColor: '#5B4B8A' },
    mark: {
      width: CONTROL,
      height: CONTROL,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: CONTROL / 2,
    },
    watched: { backgroundColor: '#4CAF50' },
    waiting: { backgroundColor: colors.cardAlt },
    seek: { width: '100%', paddingStart: POSTER_WIDTH + GAP },
  });
