/*
 * Lays out the questions of the full feedback sheet: rating, favourite character, emotions and
 * comment, then two switches, the footer and the choice not to be asked again. Answers live in
 * `useEpisodeFeedbackForm`: each control shows a value from it and reports a change back to it,
 * and nothing leaves the form until its `save` runs. Skip and the corner button call `onClose`
 * directly, without saving. The checkbox at the end is apart from all this: it calls
 * `onTogglePrompt` at once, whether or not the feedback is saved.
 */
import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';

import { localizedRatingLabel } from '@/feedback/emotions';
import { RatingStars } from '@/feedback/RatingStars';
import { COMMENT_MAX_LENGTH } from '@/feedback/saveFeedback';
import { SheetFooter } from '@/feedback/SheetFooter';
import { ThoughtInput } from '@/feedback/ThoughtInput';
import { useTranslation } from '@/i18n/useTranslation';
import { Checkbox } from '@/ui/controls/Checkbox';
import { IconButton } from '@/ui/controls/IconButton';
import { SwitchRow } from '@/ui/controls/SwitchRow';
import { Text } from '@/ui/Text';
import { spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import { CharacterRow } from './CharacterRow';
import { EmotionChips } from './EmotionChips';
import type { EpisodeFeedbackSheetProps } from './EpisodeFeedbackSheet';
import { FeedbackHeader } from './FeedbackHeader';
import { SectionTitle } from './SectionTitle';
import { type FeedbackTarget, useCast } from './useCast';
import { useEpisodeFeedbackForm } from './useEpisodeFeedbackForm';

/**
 * The sheet takes `titleMode`, `mediaType`, `seasonNumber` and `episodeNumber` out of the props
 * and passes them, with their defaults filled in, inside `target`. This type still allows them as
 * optional props, but they arrive undefined, so read them from `target`.
 */
type Props = Omit<EpisodeFeedbackSheetProps, 'visible'> & { target: FeedbackTarget };

/** The content of the full feedback sheet. */
export function EpisodeFeedbackForm(props: Props) {
  // `promptEnabled` counts as on when omitted. The checkbox shows its opposite, so it starts
  // unticked in that case.
  const { target, initialActivity, onSave, onClose, promptEnabled = true, onTogglePrompt } = props;
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  // Null while loading, which `CharacterRow` shows as a spinner. In title mode the cast is that of
  // the film or series; otherwise it is the cast of the episode followed by its guest stars.
  const cast = useCast(target);
  // The edits belong to this mounted form. The sheet gives the form a key built from the target,
  // so another episode or title starts with no edits instead of inheriting these.
  const form = useEpisodeFeedbackForm({ initialActivity, onSave, onClose });
  const { rating, comment, ...values } = form.values;
  // Ends the translation keys below, so both spellings must match the key names: in title mode the
  // first section asks for `episodeFeedback.sections.ratingTitle`, otherwise for
  // `episodeFeedback.sections.ratingEpisode`.
  const about = target.titleMode ? 'Title' : 'Episode';

  // The close button is a sibling of the scroll view, so it stays in its corner while the form
  // scrolls, and it comes last so that it is drawn on top. With `handled`, a tap on a control
  // while the keyboard is open reaches that control instead of just closing the keyboard.
  return (
    <>
      <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.content}>
        <FeedbackHeader {...props} />
        <Section n={1} title={t(`episodeFeedback.sections.rating${about}`)}>
          <RatingStars
            rating={rating}
            onChange={form.setRating}
            size={26}
            groupLabel={t('episodeFeedback.rating.groupAria')}
            starLabel={(n) => t('episodeFeedback.rating.starAria', { n })}
          />
          <Text color="gray" align="center" style={rating !== null && styles.rated}>
            {rating === null
              ? t('episodeFeedback.rating.tapToRate')
              : t('episodeFeedback.rating.display', {
                  rating,
                  label: localizedRatingLabel(t, rating),
                })}
          </Text>
        </Section>
        <Section n={2} title={t('episodeFeedback.sections.favoriteCharacterQuestion')}>
          <CharacterRow
            cast={cast}
            isChosen={({ id, name }) =>
              id === values.favoriteCharacterId && name === values.favoriteCharacterName
            }
            onPress={form.toggleCharacter}
          />
        </Section>
        <Section n={3} title={t(`episodeFeedback.sections.emotions${about}`)}>
          <EmotionChips chosen={values.emotions} onToggle={form.toggleEmotion} />
        </Section>
        <Section n={4} title={t('episodeFeedback.sections.writeComment')}>
          <ThoughtInput
            value={comment}
            onChange={form.setComment}
            editable={!form.saving}
            maxLength={COMMENT_MAX_LENGTH}
            minHeight={84}
            label={t('episodeFeedback.sections.writeComment')}
            placeholder={t(`episodeFeedback.comment.placeholder${about}`)}
          />
        </Section>
        <View style={styles.section}>
          <SwitchRow
            label={t('episodeFeedback.spoilers.label')}
            caption={t('episodeFeedback.spoilers.caption')}
            value={values.containsSpoilers}
            onChange={form.setContainsSpoilers}
          />
          <SwitchRow
            label={t('episodeFeedback.shareToFeed.label')}
            caption={t('episodeFeedback.shareToFeed.caption')}
            value={values.shareToFeed}
            onChange={form.setShareToFeed}
          />
        </View>
        <SheetFooter
          skipLabel={t('episodeFeedback.actions.skip')}
          saveLabel={t('episodeFeedback.actions.save')}
          saving={form.saving}
          onSkip={onClose}
          onSave={form.save}
          saveShare={1.5}
          withIcon
        />
        <Checkbox
          checked={!promptEnabled}
          onPress={onTogglePrompt}
          label={t('episodeFeedback.footer.dontAsk')}
          caption={t('episodeFeedback.footer.settingsHint')}
        />
      </ScrollView>
      <IconButton
        icon="close"
        label={t('episodeFeedback.close')}
        size={30}
        iconSize={18}
        background="cardAlt"
        onPress={onClose}
        style={styles.corner}
      />
    </>
  );
}

/**
 * Declared outside the form on purpose: a component created during the form's render would be a
 * new type each time, and React would remount its children, so the comment field would lose focus
 * while typing.
 */
function Section({ n, title, children }: { n: number; title: string; children: ReactNode }) {
  const styles = useStyles(getStyles);
  return (
    <View style={styles.section}>
      <SectionTitle n={n} text={title} />
      {children}
    </View>
  );
}

/**
 * `rated` applies once there is a rating and overrides the gray colour of the text under the
 * stars.
 */
const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    content: { gap: spacing.xl, paddingHorizontal: spacing.lg, paddingBottom: spacing.sm },
    section: { gap: spacing.md },
    rated: { color: colors.primary, fontWeight: '800' },
    corner: { position: 'absolute', top: 14, end: 14 },
  });
