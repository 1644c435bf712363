import { useState } from 'react';
import { ActivityIndicator, StyleSheet, Text, TextInput, View } from 'react-native';

import {
  clampVondrelScore,
  VONDREL_SCORE_LABELS,
  VONDREL_SCORE_MAX,
} from '@/catalog/communityScore';
import type { Action } from '@/core/useAction';
import { useI18nLayout } from '@/i18n/useI18nLayout';
import { useTranslation } from '@/i18n/useTranslation';
import { RatingStars } from '@/tracking/feedback/RatingStars';
import { PressableScale } from '@/ui/PressableScale';
import { radius, spacing, type ThemePalette, typography } from '@/ui/theme';
import { useTheme } from '@/ui/ThemeProvider';
import { useStyles } from '@/ui/useStyles';
import { VondrelLogo } from '@/ui/VondrelLogo';

import type { ReviewDraft, TitleReview } from './titleReviews';

type Props = {
  /** The member's stored row; the composer starts from its text and score. */
  own: TitleReview | null;
  onFocus?: () => void;
  /** The composer stays open when it fails. */
  save: Action<[ReviewDraft]>;
  onClose: () => void;
};

/** Where a member writes their review, with a score if they like. */
export function ReviewComposer({ own, onFocus, save, onClose }: Props) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const styles = useStyles(getStyles);
  const { fieldAlign, textAlign } = useI18nLayout();
  const [text, setText] = useState(own?.body ?? '');
  const [score, setScore] = useState(clampVondrelScore(own?.score));
  const body = text.trim();
  const canSave = body !== '' && !save.isBusy;

  async function submit() {
    if (await save.run({ body, score })) onClose();
  }

  return (
    <View style={styles.composer}>
      <View style={styles.heading}>
        <VondrelLogo size={14} />
        <Text style={styles.headingText}>{t('showDetail.reviews.vondrelScore')}</Text>
      </View>
      <RatingStars
        rating={score}
        onChange={setScore}
        size={22}
        groupLabel={t('showDetail.reviews.scoreAria')}
        starLabel={(value) => t('showDetail.reviews.scoreOfTen', { value })}
      />
      <Text style={[styles.hint, { textAlign }]}>
        {score === null
          ? t('showDetail.reviews.scoreHint')
          : `${score}/${VONDREL_SCORE_MAX}  ·  ${VONDREL_SCORE_LABELS[score]}`}
      </Text>
      <TextInput
        autoFocus
        multiline
        value={text}
        onChangeText={setText}
        onFocus={onFocus}
        placeholder={t('showDetail.reviews.placeholder')}
        placeholderTextColor={colors.gray}
        accessibilityLabel={t('showDetail.reviews.writeCta')}
        textAlignVertical="top"
        style={[styles.input, { textAlign: fieldAlign }]}
      />
      <View style={styles.buttons}>
        <PressableScale accessibilityRole="button" onPress={onClose} style={styles.button}>
          <Text style={styles.cancel}>{t('showDetail.reviews.cancel')}</Text>
        </PressableScale>
        <PressableScale
          accessibilityRole="button"
          accessibilityLabel={t('showDetail.reviews.save')}
          accessibilityState={{ busy: save.isBusy, disabled: !canSave }}
          disabled={!canSave}
          onPress={submit}
          style={[styles.button, styles.save, !canSave && styles.dimmed]}
        >
          {save.isBusy ? (
            <ActivityIndicator size="small" color={colors.onPrimary} />
          ) : (
            <Text style={styles.saveLabel}>{t('showDetail.reviews.save')}</Text>
          )}
        </PressableScale>
      </View>
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    composer: {
      gap: spacing.md,
      padding: spacing.md + 2,
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: radius.md,
      backgroundColor: colors.card,
    },
    heading: { flexDirection: 'row', alignItems: 'center', gap: 7 },
    headingText: { fontSize: 13, fontWeight: '800', color: colors.ink },
    hint: { fontSize: 12, color: colors.gray },
    input: {
      ...typography.body,
      minHeight: 90,
      padding: spacing.md,
      borderRadius: radius.sm,
      lineHeight: 20,
      color: colors.ink,
      backgroundColor: colors.cardAlt,
    },
    buttons: { flexDirection: 'row', justifyContent: 'flex-end', gap: spacing.sm },
    button: {
      minWidth: 76,
      minHeight: 40,
      alignItems: 'center',
      justifyContent: 'center',
      paddingHorizontal: spacing.lg,
      borderRadius: radius.pill,
    },
    save: { backgroundColor: colors.primary },
    dimmed: { opacity: 0.5 },
    cancel: { ...typography.body, fontWeight: '700', color: colors.gray },
    saveLabel: { ...typography.body, fontWeight: '800', color: colors.onPrimary },
  });
