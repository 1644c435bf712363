import { useEffect, useRef, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';

import { isExpired } from '@/core/values/calendarDay';
import { useAction } from '@/core/writing/useAction';
import { useRetryId } from '@/core/writing/useRetryId';
import { useTranslation } from '@/i18n/useTranslation';
import { showDialog } from '@/platform/dialog';
import { successPulse } from '@/platform/haptics';
import { Button } from '@/ui/controls/Button';
import { Chip } from '@/ui/controls/Chip';
import { TextField } from '@/ui/controls/TextField';
import { BottomSheet } from '@/ui/sheet/BottomSheet';
import { SheetHeader } from '@/ui/sheet/SheetHeader';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';

import { FEEDBACK_BODY_MAX, submitUserFeedback } from './feedback';

const CATEGORIES = [
  { key: 'bug', icon: 'bug-outline' },
  { key: 'suggestion', icon: 'bulb-outline' },
] as const;

/** The tap that opened the sheet must not close it. */
const MIN_OPEN_MS = 400;

type Form = { category: (typeof CATEGORIES)[number]['key']; note: string };

const NEW_FORM: Form = { category: 'bug', note: '' };

type Props = { visible: boolean; onClose: () => void; onSubmitted?: () => void };

/** Sends a bug report or a suggestion. Each opening starts with an empty form. */
export function SendFeedbackSheet({ visible, onClose, onSubmitted }: Props) {
  const { t } = useTranslation();
  const [form, setForm] = useState({ ...NEW_FORM, visible });
  if (form.visible !== visible) setForm({ ...NEW_FORM, visible });
  const openedAt = useRef(0);
  useEffect(() => {
    if (visible) openedAt.current = Date.now();
  }, [visible]);

  const { category, note } = form;
  const body = note.trim();
  const withId = useRetryId();
  const submit = () => withId([category, body], (id) => submitUserFeedback({ id, category, body }));
  const send = useAction(submit, {
    tag: '[feedback] send failed:',
    onSuccess() {
      successPulse();
      onSubmitted?.();
      onClose();
      showDialog(t('sendFeedback.successAlertTitle'), t('sendFeedback.successAlertMessage'));
    },
    onError: (message) =>
      showDialog(
        t('sendFeedback.errors.sendFailedTitle'),
        message || t('sendFeedback.errors.sendFailed'),
      ),
  });

  function requestClose() {
    if (!send.isBusy && isExpired(openedAt.current, MIN_OPEN_MS)) onClose();
  }

  return (
    <BottomSheet
      visible={visible}
      label={t('sendFeedback.sheetLabel')}
      dim={0.7}
      share={0.88}
      gap={12}
      onClose={requestClose}
    >
      <SheetHeader
        title={t('sendFeedback.title')}
        icon="chatbubble-ellipses"
        onClose={requestClose}
      />
      <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.form}>
        <View
          role="group"
          aria-label={t('sendFeedback.categories.groupAria')}
          style={styles.categories}
        >
          {CATEGORIES.map(({ key, icon }) => (
            <Chip
              key={key}
              label={t(`sendFeedback.categories.${key}`)}
              icon={icon}
              height={44}
              selected={key === category}
              haptic
              onPress={() => setForm({ ...form, category: key })}
              style={styles.category}
            />
          ))}
        </View>
        <Text size={12.5} color="gray">
          {t('sendFeedback.hint')}
        </Text>
        <View style={styles.note}>
          <TextField
            multiline
            accessibilityLabel={t('sendFeedback.fieldAria')}
            placeholder={t(`sendFeedback.placeholders.${category}`)}
            value={note}
            maxLength={FEEDBACK_BODY_MAX}
            readOnly={send.isBusy}
            onChangeText={(text) => setForm({ ...form, note: text.slice(0, FEEDBACK_BODY_MAX) })}
            inputStyle={styles.input}
          />
          <Text variant="caption" color="gray" align="end">
            {`${body.length}/${FEEDBACK_BODY_MAX}`}
          </Text>
        </View>
        <Button
          label={t('sendFeedback.actions.submit')}
          disabled={!body}
          busy={send.isBusy}
          onPress={() => send.run()}
        />
      </ScrollView>
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  form: { gap: spacing.md, paddingHorizontal: spacing.lg + spacing.xs, paddingTop: spacing.xs },
  categories: { flexDirection: 'row', gap: spacing.sm },
  category: { flex: 1 },
  note: { gap: 6 },
  input: { minHeight: 120, maxHeight: 220 },
});
