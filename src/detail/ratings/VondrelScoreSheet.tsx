import { StyleSheet, View } from 'react-native';

import { VONDREL_SCORE_LABELS, VONDREL_SCORE_MAX } from '@/catalog/communityScore';
import type { MediaType } from '@/core/backend/database';
import { RatingStars } from '@/feedback/RatingStars';
import { Button } from '@/ui/controls/Button';
import { VondrelLogo } from '@/ui/pictures/VondrelLogo';
import { BottomSheet } from '@/ui/sheet/BottomSheet';
import { ErrorState } from '@/ui/states/ErrorState';
import { Spinner } from '@/ui/states/Spinner';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';

import { useOwnScore } from './useOwnScore';

type Props = {
  visible: boolean;
  onClose: () => void;
  tmdbId: number;
  mediaType: MediaType;
  title?: string | null;
  posterPath?: string | null;
};

/** Where a member scores a title from 1 to 10 without writing a review. English in both languages. */
export function VondrelScoreSheet({ visible, ...form }: Props) {
  return (
    <BottomSheet visible={visible} label="Vondrel Score" onClose={form.onClose} dim={0.5}>
      <View style={styles.content}>
        <VondrelLogo size={32} />
        <Text variant="title" size={20} style={styles.title} heading={2}>
          Vondrel Score
        </Text>
        {/* Mounted only while the sheet is open, so every opening reloads the stored score. */}
        <ScoreForm key={`${form.mediaType}:${form.tmdbId}`} {...form} />
      </View>
    </BottomSheet>
  );
}

function ScoreForm({ onClose, ...title }: Omit<Props, 'visible'>) {
  const own = useOwnScore(title, onClose);

  if (own.isLoading) {
    return <Spinner style={styles.spinner} />;
  }
  if (own.error !== null) return <ErrorState message={own.error} onRetry={own.reload} />;
  if (!own.isSignedIn) {
    return (
      <>
        <Text color="gray" align="center" style={styles.prompt}>
          Sign in to rate this title for the community Vondrel Score.
        </Text>
        <Button
          label="Got it"
          onPress={onClose}
          style={styles.primary}
          labelStyle={styles.primaryLabel}
        />
      </>
    );
  }
  return (
    <>
      <Text color="gray" align="center" style={styles.prompt}>
        {`Rate ${title.title || 'this title'} from 1–10. No review needed — tap stars and save.`}
      </Text>
      <View style={styles.fullWidth}>
        <RatingStars
          rating={own.score}
          onChange={(score) => score !== null && own.choose(score)}
          size={26}
          groupLabel="Your score, 1 to 10"
          starLabel={(star) => `${star} of ${VONDREL_SCORE_MAX}`}
        />
      </View>
      <Text weight="700" style={styles.hint}>
        {own.score === null
          ? 'Tap a star to rate'
          : `${own.score}/${VONDREL_SCORE_MAX}  ·  ${VONDREL_SCORE_LABELS[own.score]}`}
      </Text>
      <Button
        label="Save score"
        busy={own.isSaving}
        disabled={!own.canSave}
        onPress={own.save}
        style={[styles.primary, styles.fullWidth]}
        labelStyle={styles.primaryLabel}
      />
      <Button
        variant="outline"
        label="Cancel"
        color="gray"
        onPress={onClose}
        style={styles.cancel}
      />
    </>
  );
}

const styles = StyleSheet.create({
  content: {
    alignItems: 'center',
    paddingTop: spacing.sm,
    paddingHorizontal: spacing.xl - 4,
  },
  title: { marginTop: 10 },
  spinner: { marginVertical: 48 },
  prompt: { lineHeight: 20, marginTop: spacing.sm, marginBottom: spacing.lg },
  hint: { marginTop: spacing.md, marginBottom: spacing.lg },
  fullWidth: { alignSelf: 'stretch' },
  primary: { minHeight: 50, paddingHorizontal: spacing.xl },
  primaryLabel: { fontSize: 15 },
  cancel: { minHeight: 44, marginTop: spacing.xs, borderWidth: 0 },
});
