import { useState } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import { buildPlaybackView, type PlaybackSession } from '@/playback/session';
import type { ProgressRow } from '@/tracking/libraryRow';
import { IconButton } from '@/ui/controls/IconButton';
import { withAlpha } from '@/ui/theme/theme';
import { useTheme } from '@/ui/theme/ThemeProvider';

import { AskAiSheet } from './AskAiSheet';
import { questionsForRow } from './recapQuestions';

type Props = {
  row: ProgressRow;
  /** The live session of the row's current episode, or of the film. */
  session?: PlaybackSession | null;
  enabled?: boolean;
  style?: StyleProp<ViewStyle>;
};

/** Opens the recap questions about a title of the library. */
export function AskAiButton({ row, session = null, enabled = false, style }: Props) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const [isOpen, setIsOpen] = useState(false);
  // Null until the first press, so that a long list mounts no sheets.
  const [opened, setOpened] = useState<{ at: number; minute: number } | null>(null);
  if (!enabled || !row.id) return null;

  function open() {
    const seconds = session ? buildPlaybackView(session).elapsedSeconds : 0;
    setOpened({ at: Date.now(), minute: Math.floor(seconds / 60) });
    setIsOpen(true);
  }

  return (
    <View style={style}>
      <IconButton
        icon="sparkles"
        label={t('askAi.chipAria', { title: row.title || t('playback.thisTitle') })}
        size={30}
        iconSize={15}
        color="primary"
        background={withAlpha(colors.primary, 0.14)}
        scaleTo={0.94}
        dim={0.65}
        onPress={open}
      />
      {opened && (
        <AskAiSheet
          visible={isOpen}
          onClose={() => setIsOpen(false)}
          watchlistId={row.id}
          showTitle={row.title ?? ''}
          questions={questionsForRow(row, { isWatching: session !== null, now: opened.at })}
          atMinute={opened.minute}
        />
      )}
    </View>
  );
}
