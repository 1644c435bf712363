import { StyleSheet, View } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import { touchSlop } from '@/ui/controls/controlLayout';
import { PressableScale } from '@/ui/controls/PressableScale';
import { Icon } from '@/ui/Icon';
import { Spinner } from '@/ui/states/Spinner';
import { Text } from '@/ui/Text';
import { type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import type { PlaybackSession } from './session';
import { usePlaybackButton } from './usePlaybackButton';

export type RowPlaybackButtonProps = {
  watchlistId: string;
  session: PlaybackSession | null | undefined;
  /** Called with the new session, with null when it ended. */
  onChange: (session: PlaybackSession | null) => void | Promise<void>;
  canPlay: boolean;
  /** Names what plays, such as an episode's code. */
  playLabel?: string | null;
  /** What the code belongs to, for screen readers. */
  title?: string | null;
  /** Called after the time was up and the episode or film was ticked. */
  onTicked?: () => void;
  size?: number;
};

/** Starts, pauses and resumes the timed viewing of a library row, and finishes it in time. */
export function RowPlaybackButton(props: RowPlaybackButtonProps) {
  const { session, canPlay, playLabel, title, size = 38 } = props;
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const { busy, error, press } = usePlaybackButton(props);
  if (!canPlay && !session) return null;

  const isPlaying = session?.state === 'playing';
  const action = isPlaying ? 'pause' : session ? 'resume' : 'start';
  const what = playLabel || t('playback.thisTitle');
  return (
    <View style={styles.column}>
      <PressableScale
        onPress={press}
        scaleTo={0.92}
        hitSlop={touchSlop(size, size)}
        accessibilityRole="button"
        accessibilityLabel={t(`playback.action.${action}`, { what })}
        accessibilityHint={title && title !== what ? title : undefined}
        accessibilityState={{ busy }}
        style={[
          styles.button,
          { width: size, height: size, borderRadius: size / 2 },
          busy && styles.busy,
        ]}
      >
        {busy ? (
          <Spinner color="onPrimary" />
        ) : (
          <Icon
            name={isPlaying ? 'pause' : 'play'}
            size={Math.round(size * 0.5)}
            color="onPrimary"
            style={!isPlaying && styles.play}
          />
        )}
      </PressableScale>
      {error !== '' && (
        <Text
          role="alert"
          size={10}
          weight="700"
          color="danger"
          align="center"
          style={styles.error}
          numberOfLines={2}
        >
          {error}
        </Text>
      )}
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    column: { alignItems: 'center' },
    button: {
      alignItems: 'center',
      justifyContent: 'center',
      backgroundColor: colors.primary,
    },
    busy: { opacity: 0.6 },
    // Centres the triangle optically.
    play: { marginLeft: 2 },
    error: { maxWidth: 96, marginTop: 4 },
  });
