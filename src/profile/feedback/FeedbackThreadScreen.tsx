import { useRef, useState } from 'react';
import { type ScrollView, StyleSheet, View } from 'react-native';

import { useMinuteSince } from '@/core/hooks/usePresentTime';
import { useRouteParams } from '@/core/navigation';
import { clamp } from '@/core/values/clamp';
import { localizedActivityTimeLabel } from '@/i18n/dateLabels';
import { useTranslation } from '@/i18n/useTranslation';
import { IconButton } from '@/ui/controls/IconButton';
import { TextField } from '@/ui/controls/TextField';
import { ScrollPage } from '@/ui/list/List';
import { useSystemBarInset } from '@/ui/screen/insets';
import { Screen } from '@/ui/screen/Screen';
import { ScreenHeader } from '@/ui/screen/ScreenHeader';
import { ErrorState } from '@/ui/states/ErrorState';
import { Spinner } from '@/ui/states/Spinner';
import { Text } from '@/ui/Text';
import { radius, spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import { FEEDBACK_BODY_MAX, type FeedbackReply, type UserFeedback } from './feedback';
import { authorLabel, categoryLabel, statusLabel } from './feedbackLabels';
import { useFeedbackThread } from './useFeedbackThread';

declare global {
  interface RouteParams {
    FeedbackThread: { feedbackId: string; asAdmin?: boolean; preview?: UserFeedback };
  }
}

const INPUT_MIN_HEIGHT = 42;
const INPUT_MAX_HEIGHT = 120;

type Message = Omit<FeedbackReply, 'author_id'>;

/** One conversation between a member and the team, from either side. */
export function FeedbackThreadScreen() {
  const { t, language } = useTranslation();
  const styles = useStyles(getStyles);
  const params = useRouteParams('FeedbackThread');
  const thread = useFeedbackThread(params);
  const { feedback: root, replies, isLoading, error, reload, ...composer } = thread;
  const page = useRef<ScrollView>(null);

  const ownRole = params.asAdmin ? 'admin' : 'user';
  const author = authorLabel(t, root);
  // After Persian text, the at sign would end up on the wrong side of the name.
  const authorMark = language === 'fa' ? '\u200E' : '';
  const category = categoryLabel(t, root);
  const messages: Message[] = root
    ? [{ ...root, id: `root-${root.id}`, author_role: 'user' }, ...replies]
    : replies;
  return (
    <Screen>
      <ScreenHeader
        title={params.asAdmin ? `${category} · ${authorMark}${author}` : category}
        subtitle={root && statusLabel(root.status)}
      />
      {isLoading && !root ? (
        <Spinner fill />
      ) : (
        <>
          <ScrollPage
            ref={page}
            tabIndex={0}
            contentContainerStyle={styles.messages}
            onContentSizeChange={() => page.current?.scrollToEnd({ animated: false })}
            onLayout={() => page.current?.scrollToEnd({ animated: false })}
          >
            {messages.map((message) => (
              <Bubble
                key={message.id}
                message={message}
                isOwn={message.author_role === ownRole}
                author={author}
              />
            ))}
          </ScrollPage>
          {error !== null && <ErrorState inline message={error} onRetry={reload} />}
          <Composer
            {...composer}
            placeholder={t(
              params.asAdmin
                ? 'feedback.thread.replyToUserPlaceholder'
                : 'feedback.thread.replyPlaceholder',
            )}
          />
        </>
      )}
    </Screen>
  );
}

function Bubble({ message, isOwn, author }: { message: Message; isOwn: boolean; author: string }) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const isSupport = message.author_role === 'admin';
  const now = useMinuteSince(message.created_at);
  return (
    <View style={[styles.bubble, isOwn ? styles.own : styles.other]}>
      {!isOwn && (
        <Text variant="caption" weight="800" color={isSupport ? 'primary' : 'gray'}>
          {isSupport ? t('feedback.thread.support') : author}
        </Text>
      )}
      <Text selectable size={14} color={isOwn ? 'onPrimary' : 'ink'} style={styles.body}>
        {message.body}
      </Text>
      <Text size={10.5} color={isOwn ? 'onPrimary' : 'gray'} align="end">
        {localizedActivityTimeLabel(t, message.created_at, now)}
      </Text>
    </View>
  );
}

type ComposerProps = {
  text: string;
  setText: (text: string) => void;
  send: () => void;
  isSending: boolean;
  placeholder: string;
};

function Composer({ text, setText, send, isSending, placeholder }: ComposerProps) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const paddingBottom = useSystemBarInset() + spacing.md;
  const [contentHeight, setContentHeight] = useState(0);
  const height = clamp(text ? contentHeight : 0, INPUT_MIN_HEIGHT, INPUT_MAX_HEIGHT);
  return (
    <View style={[styles.composer, { paddingBottom }]}>
      <TextField
        multiline
        value={text}
        onChangeText={setText}
        onContentSizeChange={({ nativeEvent }) => setContentHeight(nativeEvent.contentSize.height)}
        placeholder={placeholder}
        maxLength={FEEDBACK_BODY_MAX}
        editable={!isSending}
        style={styles.field}
        boxStyle={styles.box}
        inputStyle={[styles.input, { height }]}
      />
      <IconButton
        icon="arrow-up"
        label={t('feedback.thread.sendReply')}
        size={44}
        color="onPrimary"
        background="primary"
        busy={isSending}
        disabled={!text.trim()}
        onPress={send}
      />
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    messages: { gap: spacing.sm, paddingTop: spacing.sm, paddingBottom: spacing.lg },
    bubble: {
      maxWidth: '82%',
      gap: spacing.xs,
      paddingHorizontal: 14,
      paddingVertical: 10,
      borderRadius: radius.lg,
    },
    own: { alignSelf: 'flex-end', backgroundColor: colors.primary },
    other: {
      alignSelf: 'flex-start',
      borderWidth: 1,
      borderColor: colors.border,
      backgroundColor: colors.card,
    },
    body: { lineHeight: 20 },
    composer: {
      flexDirection: 'row',
      alignItems: 'flex-end',
      gap: spacing.sm,
      paddingHorizontal: spacing.lg,
      paddingTop: spacing.md,
      borderTopWidth: 1,
      borderColor: colors.border,
    },
    field: { flex: 1 },
    box: { minHeight: INPUT_MIN_HEIGHT, borderRadius: 22 },
    input: { paddingVertical: 11, lineHeight: 20 },
  });
