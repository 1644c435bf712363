import { useState } from 'react';

import { useTranslation } from '@/i18n/useTranslation';
import { BlurCircleButton } from '@/ui/controls/BlurCircleButton';
import { OptionRow } from '@/ui/controls/OptionRow';
import { Card } from '@/ui/list/Card';
import { BottomSheet } from '@/ui/sheet/BottomSheet';
import { closeSheetThen } from '@/ui/sheet/closeSheetThen';
import { spacing } from '@/ui/theme/theme';

type Props = {
  watched: boolean;
  feedbackPromptEnabled: boolean;
  onMarkUnwatched: () => void;
  onShare: () => void;
  onToggleFeedbackPrompt: () => void;
};

/** The round button in the hero and the menu that it opens. */
export function EpisodeOverflowMenuButton({ watched, feedbackPromptEnabled, ...actions }: Props) {
  const { t } = useTranslation();
  const [isOpen, setOpen] = useState(false);
  const close = () => setOpen(false);
  return (
    <>
      <BlurCircleButton
        icon="ellipsis-horizontal"
        accessibilityLabel={t('episodeDetail.more')}
        onPress={() => setOpen(true)}
      />
      <BottomSheet visible={isOpen} label={t('episodeDetail.menuTitle')} onClose={close}>
        <Card divided style={{ marginHorizontal: spacing.lg, marginTop: spacing.sm }}>
          {watched && (
            <OptionRow
              icon="eye-off-outline"
              label={t('episodeDetail.markUnwatched')}
              onPress={() => closeSheetThen(close, actions.onMarkUnwatched)}
            />
          )}
          <OptionRow
            icon="share-outline"
            label={t('episodeDetail.shareEpisode')}
            onPress={() => closeSheetThen(close, actions.onShare)}
          />
          {watched && (
            <OptionRow
              icon={feedbackPromptEnabled ? 'notifications-off-outline' : 'notifications-outline'}
              label={t(
                `episodeDetail.${feedbackPromptEnabled ? 'hideRatingPrompt' : 'showRatingPrompt'}`,
              )}
              onPress={() => closeSheetThen(close, actions.onToggleFeedbackPrompt)}
            />
          )}
        </Card>
      </BottomSheet>
    </>
  );
}
