/*
 * Lets a member write or change their review of a title by laying unsaved edits over the stored
 * row. On opening, it reads that row again and hands it to the parent, which passes it back as
 * `own`. A field the member has not touched follows `own`, while a touched one keeps the edit.
 * Saving sends just the touched fields, and the composer closes when the save succeeds.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import {
  clampVondrelScore,
  VONDREL_SCORE_LABELS,
  VONDREL_SCORE_MAX,
} from '@/catalog/communityScore';
import { useLoad } from '@/core/loading/useLoad';
import type { Action } from '@/core/writing/useAction';
import { PUBLIC_COMMENT_MAX } from '@/feedback/publicComment';
import { RatingStars } from '@/feedback/RatingStars';
import { useTranslation } from '@/i18n/useTranslation';
import { Button } from '@/ui/controls/Button';
import { touchSlop } from '@/ui/controls/controlLayout';
import { TextField } from '@/ui/controls/TextField';
import { Card } from '@/ui/list/Card';
import { VondrelLogo } from '@/ui/pictures/VondrelLogo';
import { Text } from '@/ui/Text';
import { radius, spacing, type ThemePalette, typography } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import type { ReviewDraft, TitleReview } from './titleReviews';

type Props = {
  /** The member's stored row; the composer starts from its text and score. */
  own: TitleReview | null;
  readOwn: () => Promise<TitleReview | null>;
  /** Receives the row as it is stored now. */
  onOwnRead: (own: TitleReview | null) => void;
  /**
   * Passed on to the text field, which focuses itself, so this can run as soon as the composer
   * opens.
   */
  onFocus?: () => void;
  /** The composer stays open when it fails. */
  save: Action<[ReviewDraft]>;
  /**
   * Runs on Cancel and after a successful save; unsaved edits go with the composer.
   */
  onClose: () => void;
};

/** Where a member writes their review, with a score if they like. */
export function ReviewComposer({ own, readOwn, onOwnRead, onFocus, save, onClose }: Props) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  // Kept apart from the stored row, which may arrive after the first key.
  const [edits, setEdits] = useState<ReviewDraft>({});
  // An emptied field holds '', which `??` keeps, so the stored text does not come back while the
  // member retypes.
  const text = edits.body ?? own?.body ?? '';
  // Here undefined means untouched and null means no score, so `??` would wrongly bring back the
  // stored score after an edit to null.
  const score = edits.score === undefined ? clampVondrelScore(own?.score) : edits.score;
  // Merges into the latest edits, so that a new score does not discard typed text, or the reverse.
  const change = (part: ReviewDraft) => setEdits((earlier) => ({ ...earlier, ...part }));
  useLoad(readOwn, { onLoad: onOwnRead, tag: '[Reviews] own review read failed:' });

  async function submit() {
    // The body is trimmed if it was edited and otherwise stays absent. Changing just the score to
    // 9 sends { score: 9 }, without a copy of the text that could overwrite a newer one.
    const draft = edits.body === undefined ? edits : { ...edits, body: edits.body.trim() };
    // A falsy result leaves the composer open with its edits, ready for another try.
    if (await save.run(draft)) onClose();
  }

  // Save is disabled for blank text, so a score alone cannot be sent from here. The field is
  // locked during a save because the draft is already taken, and later typing would not be in it.
  return (
    <Card style={styles.composer}>
      <View style={styles.heading}>
        <VondrelLogo decorative size={14} />
        <Text size={13} weight="800">
          {t('showDetail.reviews.vondrelScore')}
        </Text>
      </View>
      <RatingStars
        rating={score}
        onChange={(value) => change({ score: value })}
        size={22}
        groupLabel={t('showDetail.reviews.scoreAria')}
        starLabel={(value) => t('showDetail.reviews.scoreOfTen', { value })}
      />
      <Text size={12} weight="400" color="gray">
        {score === null
          ? t('showDetail.reviews.scoreHint')
          : `${score}/${VONDREL_SCORE_MAX}  ·  ${VONDREL_SCORE_LABELS[score]}`}
      </Text>
      <TextField
        autoFocus
        multiline
        value={text}
        onChangeText={(body) => change({ body })}
        onFocus={onFocus}
        editable={!save.isBusy}
        placeholder={t('showDetail.reviews.placeholder')}
        maxLength={PUBLIC_COMMENT_MAX}
        accessibilityLabel={t('showDetail.reviews.writeCta')}
        boxStyle={styles.inputBox}
        inputStyle={styles.input}
      />
      <View style={styles.buttons}>
        <Button
          variant="outline"
          pill
          color="gray"
          label={t('showDetail.reviews.cancel')}
          hitSlop={touchSlop(40)}
          onPress={onClose}
          style={styles.button}
        />
        <Button
          pill
          label={t('showDetail.reviews.save')}
          busy={save.isBusy}
          disabled={text.trim() === ''}
          hitSlop={touchSlop(40)}
          onPress={submit}
          style={styles.button}
        />
      </View>
    </Card>
  );
}

/**
 * The buttons' minHeight of 40 is the number passed to `touchSlop` above; change them together.
 */
const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    composer: { gap: spacing.md, padding: spacing.md + 2 },
    heading: { flexDirection: 'row', alignItems: 'center', gap: 7 },
    inputBox: {
      minHeight: 90,
      paddingHorizontal: spacing.md,
      borderColor: 'transparent',
      borderRadius: radius.sm,
      backgroundColor: colors.cardAlt,
    },
    input: { ...typography.body, lineHeight: 20 },
    buttons: { flexDirection: 'row', justifyContent: 'flex-end', gap: spacing.sm },
    button: { minWidth: 76, minHeight: 40, paddingHorizontal: spacing.lg, borderWidth: 0 },
  });
