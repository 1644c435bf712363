import { useRef, useState } from 'react';
import { StyleSheet, type TextInput, View } from 'react-native';

import type { LogTag } from '@/core/log';
import { useAction } from '@/core/writing/useAction';
import { useRetryId } from '@/core/writing/useRetryId';
import { PUBLIC_COMMENT_MAX } from '@/feedback/publicComment';
import { IconButton } from '@/ui/controls/IconButton';
import { TextField } from '@/ui/controls/TextField';
import { ErrorState } from '@/ui/states/ErrorState';
import { spacing } from '@/ui/theme/theme';

import type { CommentDraft } from './discussion';

const LINE_HEIGHT = 42;

/** A text being written. It is posted once at a time and kept when that fails. */
export function useDraft(post: (draft: CommentDraft) => Promise<void>, tag: LogTag) {
  const [text, setText] = useState('');
  const withId = useRetryId();
  const body = text.trim();
  const send = useAction(
    async () => {
      await withId(body, (id) => post({ id, body }));
      // Keeps what was typed while the request ran.
      setText((typed) => (typed.startsWith(text) ? typed.slice(text.length).trimStart() : typed));
    },
    { tag },
  );
  return {
    text,
    setText,
    isEmpty: !body,
    isPosting: send.isBusy,
    error: send.error,
    send: send.run,
  };
}

/** Receives the composer when it gets focus and each time it grows, so that the page can keep it in view. */
export type OnComposeFocus = (composer: View | null) => void;

type Props = {
  draft: ReturnType<typeof useDraft>;
  placeholder: string;
  sendLabel: string;
  /** The input grows with its text up to this height. */
  maxHeight: number;
  disabled?: boolean;
  onFocus?: OnComposeFocus;
};

export function CommentComposer({
  draft,
  placeholder,
  sendLabel,
  maxHeight,
  disabled,
  onFocus,
}: Props) {
  const row = useRef<View>(null);
  const field = useRef<TextInput>(null);
  const [textHeight, setTextHeight] = useState(0);
  if (!draft.text && textHeight) setTextHeight(0);
  const isDisabled = disabled || draft.isEmpty;
  return (
    <View
      ref={row}
      collapsable={false}
      onLayout={() => field.current?.isFocused() && onFocus?.(row.current)}
    >
      {draft.error !== null && <ErrorState inline message={draft.error} style={styles.failure} />}
      <View style={styles.row}>
        <TextField
          ref={field}
          multiline
          value={draft.text}
          onChangeText={draft.setText}
          placeholder={placeholder}
          maxLength={PUBLIC_COMMENT_MAX}
          onFocus={() => onFocus?.(row.current)}
          onBlur={() => onFocus?.(null)}
          onContentSizeChange={({ nativeEvent }) => setTextHeight(nativeEvent.contentSize.height)}
          style={styles.field}
          boxStyle={styles.box}
          inputStyle={[
            styles.input,
            { height: Math.min(maxHeight, Math.max(LINE_HEIGHT, textHeight)) },
          ]}
        />
        <IconButton
          icon="arrow-up"
          label={sendLabel}
          size={44}
          color="onPrimary"
          background="primary"
          busy={draft.isPosting}
          disabled={isDisabled}
          onPress={() => void draft.send()}
          style={isDisabled && styles.disabled}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  failure: { paddingHorizontal: 0 },
  row: { flexDirection: 'row', alignItems: 'flex-end', gap: spacing.sm },
  field: { flex: 1 },
  box: { minHeight: 44, borderRadius: 22 },
  input: { paddingVertical: 11, fontSize: 14, lineHeight: 20 },
  disabled: { opacity: 0.4 },
});
