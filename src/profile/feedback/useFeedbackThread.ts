import { useEffect, useState } from 'react';
import { Keyboard } from 'react-native';

import { useFocusLoad } from '@/core/loading/useFocusLoad';
import { useAction } from '@/core/writing/useAction';
import { useRetryId } from '@/core/writing/useRetryId';

import {
  addFeedbackReply,
  type FeedbackThread,
  getFeedbackThread,
  markFeedbackRead,
} from './feedback';

export function useFeedbackThread({
  feedbackId,
  asAdmin = false,
  preview,
}: RouteParams['FeedbackThread']) {
  const [text, setText] = useState('');
  const thread = useFocusLoad<FeedbackThread, FeedbackThread>(() => getFeedbackThread(feedbackId), {
    tag: '[feedback] thread load failed:',
    key: [feedbackId, asAdmin],
    gate: {},
    initial: { feedback: preview ?? null, replies: [] },
  });
  useEffect(() => void markFeedbackRead({ feedbackId, asAdmin }), [feedbackId, asAdmin]);

  const withId = useRetryId();
  const body = text.trim();
  const isLoaded = !thread.isLoading && !thread.error;
  const sending = useAction(
    () => withId(body, (id) => addFeedbackReply({ id, body, feedbackId, asAdmin })),
    {
      tag: '[feedback] reply failed:',
      onSuccess(reply) {
        setText('');
        thread.setData((shown) => ({
          ...shown,
          replies: [...shown.replies.filter(({ id }) => id !== reply.id), reply],
        }));
        // A response still on its way would replace the replies without this one.
        if (!isLoaded) void thread.reload();
      },
    },
  );

  function send() {
    if (!body) return;
    Keyboard.dismiss();
    void sending.run();
  }

  return {
    ...thread.data,
    isLoading: thread.isLoading,
    error: thread.error,
    reload: thread.reload,
    text,
    setText,
    send,
    isSending: sending.isBusy,
  };
}
