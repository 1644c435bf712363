import { Fragment } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import { Button } from '@/ui/controls/Button';
import { IconButton } from '@/ui/controls/IconButton';
import { OptionRow } from '@/ui/controls/OptionRow';
import { TextField } from '@/ui/controls/TextField';
import { BottomSheet } from '@/ui/sheet/BottomSheet';
import { SheetHeader } from '@/ui/sheet/SheetHeader';
import { Spinner } from '@/ui/states/Spinner';
import { Text } from '@/ui/Text';
import { spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import type { Vote } from './askClient';
import { isMomentQuestion, localizedRecapQuestion, type RecapQuestion } from './recapQuestions';
import { type ShownAnswer, useAskAi } from './useAskAi';

const VOTES = [
  { vote: 1, icon: 'thumbs-up', label: 'askAi.helpful' },
  { vote: -1, icon: 'thumbs-down', label: 'askAi.notHelpful' },
] as const;

type Props = {
  visible: boolean;
  onClose: () => void;
  watchlistId: string;
  showTitle: string;
  questions: RecapQuestion[];
  /** Where the minute field starts. */
  atMinute?: number;
};

export function AskAiSheet({
  visible,
  onClose,
  watchlistId,
  showTitle,
  questions,
  atMinute = 0,
}: Props) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const state = useAskAi(watchlistId, atMinute);
  const title = t('askAi.title', { title: showTitle });

  function close() {
    state.clear();
    onClose();
  }

  return (
    <BottomSheet visible={visible} label={title} onClose={close} share={0.8}>
      <SheetHeader title={title} numberOfLines={2} icon="sparkles" onClose={close} />
      <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.body}>
        {state.answer ? (
          <Answer answer={state.answer} onVote={state.vote} />
        ) : (
          <Questions questions={questions} state={state} />
        )}
        {state.answer && questions.length > 1 && (
          <Button
            variant="outline"
            pill
            label={t('askAi.askSomethingElse')}
            onPress={state.clear}
          />
        )}
        {!!state.error && (
          <Text color="danger" role="alert">
            {state.error}
          </Text>
        )}
      </ScrollView>
    </BottomSheet>
  );
}

function Questions({
  questions,
  state,
}: {
  questions: RecapQuestion[];
  state: ReturnType<typeof useAskAi>;
}) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const { askingId } = state;
  return (
    <>
      {questions.map((question) => {
        const isAsked = question.id === askingId;
        return (
          <Fragment key={question.id}>
            <OptionRow
              label={localizedRecapQuestion(t, question)}
              chevron={!isAsked}
              trailing={isAsked && <Spinner />}
              disabled={!!askingId}
              dim={0.7}
              onPress={() => state.ask(question)}
              style={[styles.question, askingId && { opacity: isAsked ? 1 : 0.45 }]}
            />
            {isMomentQuestion(question.id) && (
              <View style={styles.row}>
                <Text variant="caption">{t('askAi.minute.label')}</Text>
                <TextField
                  accessibilityLabel={t('askAi.minute.label')}
                  value={state.minuteText}
                  onChangeText={state.typeMinute}
                  keyboardType="number-pad"
                  maxLength={3}
                  selectTextOnFocus
                  editable={!askingId}
                  style={styles.minute}
                />
                <Text variant="caption" color="gray" style={styles.fill}>
                  {t('askAi.minute.hint')}
                </Text>
              </View>
            )}
          </Fragment>
        );
      })}
      <Text variant="caption" color="gray">
        {t('askAi.spoilerNote')}
      </Text>
    </>
  );
}

function Answer({ answer, onVote }: { answer: ShownAnswer; onVote: (vote: Vote) => void }) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const isMoment = isMomentQuestion(answer.question.id);
  return (
    <>
      <Text variant="caption" color="gray">
        {localizedRecapQuestion(t, answer.question)}
      </Text>
      <Text size={15} weight="400" style={styles.answer}>
        {answer.text}
      </Text>
      <View style={styles.row}>
        <Text variant="caption" color="gray" style={styles.fill}>
          {t(isMoment ? 'askAi.disclaimerModelKnowledge' : 'askAi.disclaimer')}
        </Text>
        {VOTES.map(({ vote, icon, label }) => {
          const selected = answer.vote === vote;
          return (
            <IconButton
              key={vote}
              icon={icon}
              label={t(label)}
              iconSize={16}
              color={selected ? 'onPrimary' : 'gray'}
              background={selected ? 'primary' : 'cardAlt'}
              accessibilityState={{ selected }}
              onPress={() => onVote(vote)}
            />
          );
        })}
      </View>
    </>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    body: {
      gap: spacing.md,
      paddingHorizontal: spacing.lg + spacing.xs,
      paddingVertical: spacing.sm,
    },
    question: { borderColor: colors.border, backgroundColor: colors.card },
    row: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
    fill: { flex: 1 },
    minute: { width: 64 },
    answer: { lineHeight: 23 },
  });
