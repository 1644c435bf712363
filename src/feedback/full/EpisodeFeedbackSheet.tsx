import type { MediaType } from '@/core/backend/database';
import {
  type EpisodeActivityRow,
  TITLE_FEEDBACK_EPISODE,
  TITLE_FEEDBACK_SEASON,
} from '@/feedback/episodeActivity';
import type { FeedbackEdits } from '@/feedback/saveFeedback';
import { useTranslation } from '@/i18n/useTranslation';
import { BottomSheet } from '@/ui/sheet/BottomSheet';

import { EpisodeFeedbackForm } from './EpisodeFeedbackForm';

export type EpisodeFeedbackSheetProps = {
  visible: boolean;
  onClose: () => void;
  /** Stores the changes; the sheet closes on success and shows the error otherwise. */
  onSave: (edits: FeedbackEdits) => Promise<{ success: boolean; error?: string | null }>;
  tmdbId: number;
  seasonNumber?: number;
  episodeNumber?: number;
  showTitle: string | null | undefined;
  episodeName?: string | null;
  stillPath?: string | null;
  posterPath?: string | null;
  /** The stored feedback; may arrive while the sheet is open. */
  initialActivity?: EpisodeActivityRow | null;
  /** Whether the sheet opens by itself after each episode. */
  promptEnabled?: boolean;
  onTogglePrompt: () => void;
  /** Rates the whole title, not an episode. */
  titleMode?: boolean;
  mediaType?: MediaType;
};

/** The full feedback form for an episode, film or series. It stores nothing itself. */
export function EpisodeFeedbackSheet({
  visible,
  seasonNumber = TITLE_FEEDBACK_SEASON,
  episodeNumber = TITLE_FEEDBACK_EPISODE,
  titleMode = false,
  mediaType = 'tv',
  ...others
}: EpisodeFeedbackSheetProps) {
  const { t } = useTranslation();
  const target = { titleMode, mediaType, tmdbId: others.tmdbId, seasonNumber, episodeNumber };
  return (
    <BottomSheet
      visible={visible}
      label={t(`episodeFeedback.sheetLabel.${titleMode ? 'title' : 'episode'}`)}
      onClose={others.onClose}
      dim={0.85}
    >
      {/* Another target gets a form of its own. */}
      <EpisodeFeedbackForm key={Object.values(target).join(':')} {...others} target={target} />
    </BottomSheet>
  );
}
