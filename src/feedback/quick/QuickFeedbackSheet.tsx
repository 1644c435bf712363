import { type ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';

import { localizedQuickFeedbackEmotions } from '@/feedback/emotions';
import { RatingStars } from '@/feedback/RatingStars';
import { SheetFooter } from '@/feedback/SheetFooter';
import { ThoughtInput } from '@/feedback/ThoughtInput';
import { useTranslation } from '@/i18n/useTranslation';
import { Checkbox } from '@/ui/controls/Checkbox';
import { SwitchRow } from '@/ui/controls/SwitchRow';
import { useSystemBarInset } from '@/ui/screen/insets';
import { SheetFrame } from '@/ui/sheet/SheetFrame';
import { OpeningShield } from '@/ui/sheet/TapShield';
import { Text } from '@/ui/Text';
import { radius, spacing, type ThemePalette, typography } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import type { QuickFeedbackItem } from './items';
import { QuickFeedbackHeader } from './QuickFeedbackHeader';
import { SheetTap } from './SheetTap';
import { useClosingKeys } from './useClosingKeys';
import { QUICK_FEEDBACK_THOUGHT_MAX, useQuickFeedbackForm } from './useQuickFeedbackForm';

type Props = { item: QuickFeedbackItem; onSaved?: () => void; onClose: () => void };

/** The small prompt after a tick: a rating, a feeling and a thought in a few taps. */
export function QuickFeedbackSheet(props: Props) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const systemBar = useSystemBarInset();
  const form = useQuickFeedbackForm(props);
  useClosingKeys(form.close);

  return (
    <View
      style={styles.screen}
      accessibilityViewIsModal
      aria-modal
      role="dialog"
      aria-label={t('quickFeedback.sheetLabel')}
    >
      <SheetFrame onClose={form.close} share={0.62} cornerRadius={20} grabberWidth={36}>
        <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.content}>
          <QuickFeedbackHeader item={props.item} onClose={form.close} />
          <Section label={t('quickFeedback.sections.rating')}>
            <View style={styles.ratingRow}>
              <RatingStars
                rating={form.rating}
                onChange={form.setRating}
                size={22}
                still
                starLabel={(n) => t('quickFeedback.rating.starAria', { n })}
              />
              {/* Hidden rather than removed, so that the stars don't move while rating. */}
              <Text
                variant="caption"
                weight="800"
                color="onPrimary"
                align="center"
                aria-hidden={form.rating === null}
                style={[styles.pill, form.rating === null && styles.hidden]}
              >
                {form.rating ?? 0}/10
              </Text>
            </View>
          </Section>
          <Section label={t('quickFeedback.sections.emotions')}>
            <View style={styles.emotions}>
              {localizedQuickFeedbackEmotions(t).map(({ key, emoji, label }) => {
                const chosen = form.emotions.includes(key);
                return (
                  <SheetTap
                    key={key}
                    hitSlop={5}
                    accessibilityRole="checkbox"
                    accessibilityLabel={label}
                    accessibilityState={{ checked: chosen }}
                    onPress={() => form.toggleEmotion(key)}
                    style={[styles.emotion, chosen && styles.chosen]}
                  >
                    <Text size={17}>{emoji}</Text>
                  </SheetTap>
                );
              })}
            </View>
          </Section>
          <Section label={t('quickFeedback.sections.thoughts')}>
            <ThoughtInput
              value={form.thought}
              onChange={form.setThought}
              editable={!form.saving}
              maxLength={QUICK_FEEDBACK_THOUGHT_MAX}
              minHeight={56}
              label={t('quickFeedback.sections.thoughts')}
              placeholder={t('quickFeedback.thoughtPlaceholder')}
            />
          </Section>
          <View style={styles.switches}>
            <SwitchRow
              switchFirst
              label={t('quickFeedback.shareToFeed')}
              value={form.share}
              onChange={form.setShare}
              style={styles.share}
              labelStyle={typography.body}
            />
            <Checkbox
              checked={form.dontShowAgain}
              onPress={() => form.setDontShowAgain(!form.dontShowAgain)}
              label={t('quickFeedback.dontShowAgain')}
            />
          </View>
        </ScrollView>
        <View style={[styles.footer, { paddingBottom: Math.max(systemBar, 24) + 4 }]}>
          <SheetFooter
            skipLabel={t('quickFeedback.actions.skip')}
            saveLabel={t('quickFeedback.actions.save')}
            saving={form.saving}
            onSkip={form.close}
            onSave={form.save}
            saveShare={1.4}
          />
        </View>
      </SheetFrame>
      <OpeningShield />
    </View>
  );
}

function Section({ label, children }: { label: string; children: ReactNode }) {
  const styles = useStyles(getStyles);
  return (
    <View style={styles.section}>
      <Text variant="caption" color="gray">
        {label}
      </Text>
      {children}
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    screen: { flex: 1, backgroundColor: 'rgba(0,0,0,0.72)' },
    content: { gap: spacing.lg, paddingHorizontal: spacing.lg, paddingBottom: spacing.lg },
    section: { gap: spacing.sm },
    ratingRow: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
    pill: {
      overflow: 'hidden',
      paddingHorizontal: 8,
      paddingVertical: 3,
      borderRadius: radius.pill,
      backgroundColor: colors.primary,
      minWidth: 46,
    },
    hidden: { opacity: 0 },
    emotions: { flexDirection: 'row', justifyContent: 'space-between' },
    emotion: {
      width: 34,
      height: 34,
      alignItems: 'center',
      justifyContent: 'center',
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: 17,
    },
    chosen: { borderColor: colors.primary, backgroundColor: 'rgba(246,197,28,0.12)' },
    switches: {
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignItems: 'center',
      justifyContent: 'space-between',
      gap: spacing.sm,
    },
    share: { marginVertical: -spacing.sm, gap: spacing.sm },
    footer: {
      paddingTop: spacing.md,
      paddingHorizontal: spacing.lg,
      borderTopWidth: StyleSheet.hairlineWidth,
      borderTopColor: colors.border,
    },
  });
