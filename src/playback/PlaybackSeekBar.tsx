import { useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import { adjustableProps } from '@/platform/accessibilityProps';
import { LeftToRight } from '@/platform/LeftToRight';
import { Text } from '@/ui/Text';
import type { ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import { formatClock, type PlaybackSession } from './session';
import { useSeek } from './useSeek';

const THUMB = 12;
const STEP_SECONDS = 60;

type Props = {
  session: PlaybackSession | null | undefined;
  onSeeked: (session: PlaybackSession) => void;
  style?: StyleProp<ViewStyle>;
  compact?: boolean;
};

/** The position of a timed viewing; dragging seeks. */
export function PlaybackSeekBar(props: Props) {
  // A new session starts with a bar of its own.
  return props.session ? (
    <SeekBar key={props.session.id} {...props} session={props.session} />
  ) : null;
}

type BarProps = Props & { session: PlaybackSession };

function SeekBar({ session, onSeeked, style, compact = false }: BarProps) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const [width, setWidth] = useState(0);
  const { fraction, position, total, dragging, handlers, seekTo } = useSeek(
    session,
    width,
    onSeeked,
  );
  const clocks = { position: formatClock(position), total: formatClock(total) };
  const noun = t(`playback.noun.${session.mediaType === 'movie' ? 'film' : 'episode'}`);
  const thumbAt = Math.min(Math.max(0, fraction * width - THUMB / 2), width - THUMB);

  // Time runs from left to right in every language; the bar's place in its row follows the language.
  return (
    <View style={style}>
      <LeftToRight>
        <View
          {...handlers}
          style={styles.touch}
          onLayout={(event) => setWidth(event.nativeEvent.layout.width)}
          accessible
          accessibilityRole="adjustable"
          accessibilityLabel={t('playback.seek.aria', { noun })}
          aria-valuemin={0}
          aria-valuemax={total}
          aria-valuenow={Math.round(position)}
          aria-valuetext={t('playback.seek.valueText', clocks)}
          {...adjustableProps(
            (direction) =>
              void seekTo(Math.min(total, Math.max(0, position + direction * STEP_SECONDS))),
          )}
        >
          <View style={styles.track}>
            <View style={[styles.fill, { width: `${Math.round(fraction * 100)}%` }]} />
          </View>
          {width > 0 && (
            <View style={[styles.thumb, { left: thumbAt }, dragging && styles.dragged]} />
          )}
        </View>
        {/* The slider says both. */}
        <View aria-hidden style={[styles.clocks, compact && styles.compactClocks]}>
          <Text
            size={10.5}
            weight="700"
            color="gray"
            style={[styles.clock, compact && styles.compactClock]}
          >
            {clocks.position}
          </Text>
          <Text
            size={10.5}
            weight="700"
            color="gray"
            style={[styles.clock, compact && styles.compactClock]}
          >
            -{formatClock(Math.max(0, total - position))}
          </Text>
        </View>
      </LeftToRight>
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    touch: { height: 22, justifyContent: 'center' },
    // A touch's location is relative to the view it hits, which must be the whole bar.
    track: {
      height: 4,
      overflow: 'hidden',
      borderRadius: 2,
      backgroundColor: colors.border,
      pointerEvents: 'none',
    },
    fill: { height: 4, backgroundColor: colors.primary },
    thumb: {
      position: 'absolute',
      width: THUMB,
      height: THUMB,
      borderRadius: THUMB / 2,
      backgroundColor: colors.primary,
      pointerEvents: 'none',
    },
    dragged: { transform: [{ scale: 1.25 }] },
    clocks: { flexDirection: 'row', justifyContent: 'space-between', marginTop: 2 },
    compactClocks: { marginTop: -5, pointerEvents: 'none' },
    clock: { fontVariant: ['tabular-nums'] },
    compactClock: { fontSize: 9.5 },
  });
