import { type ReactNode } from 'react';
import { ScrollView, StyleSheet, Switch, Text, TextInput, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useI18nLayout } from '@/i18n/useI18nLayout';
import { useTranslation } from '@/i18n/useTranslation';
import { localizedQuickFeedbackEmotions } from '@/tracking/activity/emotions';
import { FeedbackSheetFrame } from '@/tracking/feedback/FeedbackSheetFrame';
import { RatingStars } from '@/tracking/feedback/RatingStars';
import { SheetFooter } from '@/tracking/feedback/SheetFooter';
import { TickBox } from '@/tracking/feedback/TickBox';
import { PressableScale } from '@/ui/PressableScale';
import { radius, spacing, type ThemePalette, typography } from '@/ui/theme';
import { useTheme } from '@/ui/ThemeProvider';
import { useStyles } from '@/ui/useStyles';

import type { QuickFeedbackItem } from './items';
import { QuickFeedbackHeader } from './QuickFeedbackHeader';
import { QUICK_FEEDBACK_THOUGHT_MAX, useQuickFeedbackForm } from './useQuickFeedbackForm';

type Props = { item: QuickFeedbackItem; onSaved?: () => void; onClose: () => void };

/** The small prompt after a tick: a rating, a feeling and a thought in a few taps. */
export function QuickFeedbackSheet(props: Props) {
  const { t } = useTranslation();
  const { textAlign } = useI18nLayout();
  const { colors } = useTheme();
  const styles = useStyles(getStyles);
  const insets = useSafeAreaInsets();
  const form = useQuickFeedbackForm(props);

  return (
    <FeedbackSheetFrame
      label={t('quickFeedback.sheetLabel')}
      onClose={form.close}
      dim={0.55}
      share={0.62}
      cornerRadius={20}
    >
      <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.content}>
        <QuickFeedbackHeader item={props.item} onClose={form.close} />
        <Section label={t('quickFeedback.sections.rating')}>
          <View style={styles.ratingRow}>
            <RatingStars
              rating={form.rating}
              onChange={form.setRating}
              size={22}
              starLabel={(n) => t('quickFeedback.rating.starAria', { n })}
            />
            {form.rating !== null && <Text style={styles.pill}>{form.rating}/10</Text>}
          </View>
        </Section>
        <Section label={t('quickFeedback.sections.emotions')}>
          <View style={styles.emotions}>
            {localizedQuickFeedbackEmotions(t).map(({ key, emoji, label }) => {
              const chosen = form.emotions.includes(key);
              return (
                <PressableScale
                  key={key}
                  hitSlop={5}
                  accessibilityRole="checkbox"
                  accessibilityLabel={label}
                  accessibilityState={{ checked: chosen }}
                  onPress={() => form.toggleEmotion(key)}
                  style={[styles.emotion, chosen && styles.chosen]}
                >
                  <Text style={styles.emoji}>{emoji}</Text>
                </PressableScale>
              );
            })}
          </View>
        </Section>
        <Section label={t('quickFeedback.sections.thoughts')}>
          <TextInput
            value={form.thought}
            onChangeText={form.setThought}
            maxLength={QUICK_FEEDBACK_THOUGHT_MAX}
            multiline
            numberOfLines={2}
            placeholder={t('quickFeedback.thoughtPlaceholder')}
            placeholderTextColor={colors.gray}
            accessibilityLabel={t('quickFeedback.sections.thoughts')}
            style={[styles.thought, { textAlign }]}
          />
          <Text style={styles.counter}>
            {form.thought.length}/{QUICK_FEEDBACK_THOUGHT_MAX}
          </Text>
        </Section>
        <View style={styles.switches}>
          <View style={styles.share}>
            <Switch
              value={form.share}
              onValueChange={form.setShare}
              accessibilityLabel={t('quickFeedback.shareToFeed')}
              trackColor={{ false: colors.border, true: colors.primary }}
              thumbColor="#FFFFFF"
            />
            <Text style={styles.option}>{t('quickFeedback.shareToFeed')}</Text>
          </View>
          <TickBox
            checked={form.dontShowAgain}
            onPress={() => form.setDontShowAgain(!form.dontShowAgain)}
            label={t('quickFeedback.dontShowAgain')}
          />
        </View>
      </ScrollView>
      <View style={[styles.footer, { paddingBottom: Math.max(insets.bottom, 24) + 4 }]}>
        <SheetFooter
          skipLabel={t('quickFeedback.actions.skip')}
          saveLabel={t('quickFeedback.actions.save')}
          saving={form.saving}
          onSkip={form.close}
          onSave={form.save}
          saveShare={1.4}
        />
      </View>
    </FeedbackSheetFrame>
  );
}

function Section({ label, children }: { label: string; children: ReactNode }) {
  const styles = useStyles(getStyles);
  return (
    <View style={styles.section}>
      <Text style={styles.label}>{label}</Text>
      {children}
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    content: { gap: spacing.lg, paddingHorizontal: spacing.lg, paddingBottom: spacing.lg },
    section: { gap: spacing.sm },
    label: { ...typography.caption, color: colors.gray },
    ratingRow: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
    pill: {
      ...typography.caption,
      overflow: 'hidden',
      paddingHorizontal: 8,
      paddingVertical: 3,
      borderRadius: radius.pill,
      backgroundColor: colors.primary,
      color: colors.onPrimary,
      fontWeight: '800',
    },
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
    emoji: { fontSize: 17 },
    thought: {
      ...typography.body,
      minHeight: 56,
      padding: spacing.md,
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: radius.sm,
      backgroundColor: colors.card,
      color: colors.ink,
      textAlignVertical: 'top',
    },
    counter: { ...typography.caption, alignSelf: 'flex-end', color: colors.gray },
    switches: {
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignItems: 'center',
      justifyContent: 'space-between',
      gap: spacing.sm,
    },
    share: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
    option: { ...typography.body, color: colors.ink },
    footer: {
      paddingTop: spacing.md,
      paddingHorizontal: spacing.lg,
      borderTopWidth: StyleSheet.hairlineWidth,
      borderTopColor: colors.border,
    },
  });
