import { useState } from 'react';
import { StyleSheet } from 'react-native';

import { supabase } from '@/core/backend/supabase';
import { useAction } from '@/core/writing/useAction';
import { repeatIfLost } from '@/core/writing/writeOrConfirm';
import { Button } from '@/ui/controls/Button';
import { TextField } from '@/ui/controls/TextField';
import { confirmAction } from '@/ui/sheet/confirmAction';
import { Text } from '@/ui/Text';

import { AdminFrame, StatusLine, useAdminAccess, useErrorLine } from './AdminFrame';

const EMPTY = { title: '', body: '', link: '' };

type Announcement = typeof EMPTY;

function problemWith({ title, body, link }: Announcement): string | null {
  if (!title || !body) return 'Title and message are required.';
  if (link && !/^(https?:\/\/|\/)/i.test(link))
    return 'Link must start with http://, https://, or /';
  return null;
}

/** Resolves to the number of members reached. */
async function broadcast({ title, body, link }: Announcement): Promise<number> {
  const parameters = { p_title: title, p_body: body, p_link: link || undefined };
  // The backend sends the same announcement only once in ten minutes.
  const { data } = await repeatIfLost(() =>
    supabase.rpc('admin_broadcast_notification', parameters).throwOnError(),
  );
  return Number(data) || 0;
}

export function AdminBroadcastScreen() {
  const access = useAdminAccess();
  const [form, setForm] = useState(EMPTY);
  const error = useErrorLine();
  const [success, setSuccess] = useState('');
  const send = useAction(broadcast, {
    onSuccess(count) {
      setSuccess(`Sent to ${count.toLocaleString('en-US')} members.`);
      setForm((typed) => (typed === form ? EMPTY : typed));
    },
    onError: error.showOr('Send failed'),
  });

  // An action as well, so that a double tap asks once.
  const submit = useAction(async () => {
    const trimmed = { title: form.title.trim(), body: form.body.trim(), link: form.link.trim() };
    const problem = problemWith(trimmed);
    if (problem) return error.show(problem);
    const confirmed = await confirmAction({
      title: 'Send to everyone?',
      message:
        'This creates an in-app notification for every member (and queues push for those who allow Announcements).',
      confirmLabel: 'Send',
      cancelLabel: 'Cancel',
      destructive: true,
    });
    if (!confirmed) return;
    error.clear();
    setSuccess('');
    await send.run(trimmed);
  });

  const field = (name: keyof Announcement) => ({
    value: form[name],
    onChangeText: (text: string) => setForm((shown) => ({ ...shown, [name]: text })),
  });

  return (
    <AdminFrame title="Broadcast" access={access}>
      <Text color="gray">
        Notify every member. Optional link opens when they tap the notification.
      </Text>
      <TextField {...field('title')} label="Title" placeholder="What's new" maxLength={120} />
      <TextField
        {...field('body')}
        label="Message"
        placeholder="Write the announcement…"
        maxLength={500}
        multiline
        inputStyle={styles.message}
      />
      <TextField
        {...field('link')}
        label="Link (optional)"
        placeholder="https://… or /tv/123"
        maxLength={2000}
        keyboardType="url"
        autoCapitalize="none"
        autoCorrect={false}
      />
      <StatusLine text={error.text} color="danger" />
      <StatusLine text={success} color="success" />
      <Button label="Send to everyone" busy={send.isBusy} onPress={() => submit.run()} />
    </AdminFrame>
  );
}

const styles = StyleSheet.create({ message: { minHeight: 120, textAlignVertical: 'top' } });
