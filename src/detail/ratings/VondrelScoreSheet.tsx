import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';

import {
  type CommunityScore,
  VONDREL_SCORE_LABELS,
  VONDREL_SCORE_MAX,
} from '@/catalog/communityScore';
import type { MediaType } from '@/core/database';
import { RatingStars } from '@/tracking/feedback/RatingStars';
import { PressableScale } from '@/ui/PressableScale';
import { BottomSheet } from '@/ui/sheet/BottomSheet';
import { radius, spacing, type ThemePalette, typography } from '@/ui/theme';
import { useTheme } from '@/ui/ThemeProvider';
import { useStyles } from '@/ui/useStyles';
import { VondrelLogo } from '@/ui/VondrelLogo';

import { useOwnScore } from './useOwnScore';

type Props = {
  visible: boolean;
  onClose: () => void;
  tmdbId: number;
  mediaType: MediaType;
  title?: string | null;
  posterPath?: string | null;
  onScoreChange: (score: CommunityScore) => void;
};

/** Where a member scores a title from 1 to 10 without writing a review. English in both languages. */
export function VondrelScoreSheet({ visible, ...form }: Props) {
  const styles = useStyles(getStyles);
  return (
    <BottomSheet visible={visible} label="Vondrel Score" onClose={form.onClose} dim={0.5}>
      <View style={styles.content}>
        <VondrelLogo size={32} />
        <Text style={styles.title} accessibilityRole="header">
          Vondrel Score
        </Text>
        {/* Drawn only while the sheet is open: every opening reads the stored score anew. */}
        <ScoreForm key={`${form.mediaType}:${form.tmdbId}`} {...form} />
      </View>
    </BottomSheet>
  );
}

function ScoreForm({ onClose, onScoreChange, ...title }: Omit<Props, 'visible'>) {
  const { colors } = useTheme();
  const styles = useStyles(getStyles);
  const own = useOwnScore(title, { onScoreChange, onClose });

  if (own.isLoading) {
    return <ActivityIndicator color={colors.primary} style={styles.spinner} />;
  }
  if (!own.isSignedIn) {
    return (
      <>
        <Text style={styles.prompt}>
          Sign in to rate this title for the community Vondrel Score.
        </Text>
        <PressableScale accessibilityRole="button" onPress={onClose} style={styles.primary}>
          <Text style={styles.primaryLabel}>Got it</Text>
        </PressableScale>
      </>
    );
  }
  return (
    <>
      <Text style={styles.prompt}>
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
      <Text style={styles.hint}>
        {own.score === null
          ? 'Tap a star to rate'
          : `${own.score}/${VONDREL_SCORE_MAX}  ·  ${VONDREL_SCORE_LABELS[own.score]}`}
      </Text>
      <View style={styles.fullWidth}>
        <PressableScale
          accessibilityRole="button"
          accessibilityLabel="Save score"
          accessibilityState={{ busy: own.isSaving }}
          disabled={!own.canSave}
          onPress={own.save}
          style={[styles.primary, !own.canSave && styles.disabled]}
        >
          {own.isSaving ? (
            <ActivityIndicator color={colors.onPrimary} />
          ) : (
            <Text style={styles.primaryLabel}>Save score</Text>
          )}
        </PressableScale>
      </View>
      <PressableScale accessibilityRole="button" onPress={onClose} style={styles.cancel}>
        <Text style={styles.cancelLabel}>Cancel</Text>
      </PressableScale>
    </>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    content: {
      alignItems: 'center',
      paddingTop: spacing.sm,
      paddingHorizontal: spacing.xl - 4,
    },
    title: { ...typography.title, fontSize: 20, marginTop: 10, color: colors.ink },
    spinner: { marginVertical: 48 },
    prompt: {
      ...typography.body,
      lineHeight: 20,
      marginTop: spacing.sm,
      marginBottom: spacing.lg,
      textAlign: 'center',
      color: colors.gray,
    },
    hint: {
      ...typography.body,
      marginTop: spacing.md,
      marginBottom: spacing.lg,
      fontWeight: '700',
      color: colors.ink,
    },
    fullWidth: { alignSelf: 'stretch' },
    primary: {
      minHeight: 50,
      alignItems: 'center',
      justifyContent: 'center',
      paddingHorizontal: spacing.xl,
      borderRadius: radius.md,
      backgroundColor: colors.primary,
    },
    disabled: { opacity: 0.5 },
    primaryLabel: { fontSize: 15, fontWeight: '800', color: colors.onPrimary },
    cancel: {
      minHeight: 44,
      alignItems: 'center',
      justifyContent: 'center',
      marginTop: spacing.xs,
      paddingHorizontal: spacing.lg,
    },
    cancelLabel: { ...typography.body, fontWeight: '700', color: colors.gray },
  });
