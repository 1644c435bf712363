import { useEffect, useState } from 'react';
import { Keyboard } from 'react-native';

import { useAction } from '@/core/useAction';
import { useLoad } from '@/core/useLoad';

import {
  addFeedbackReply,
  type FeedbackReply,
  type FeedbackThread,
  getFeedbackThread,
  markFeedbackRead,
} from './feedback';

/** Sends a reply. If only the response was lost, finds it in the thread, so it isn't sent twice. */
async function sendReply(
  reply: Parameters<typeof addFeedbackReply>[0],
  known: FeedbackReply[] | null,
): Promise<FeedbackReply> {
  try {
    return await addFeedbackReply(reply);
  } catch (error) {
    const { replies } = await getFeedbackThread(reply.feedbackId);
    const role = reply.asAdmin ? 'admin' : 'user';
    const arrived = replies.find(
      ({ id, body, author_role }) =>
        body === reply.body && author_role === role && known?.every((old) => old.id !== id),
    );
    if (!arrived) throw error;
    return arrived;
  }
}

export function useFeedbackThread({
  feedbackId,
  asAdmin = false,
  preview,
}: RouteParams['FeedbackThread']) {
  const [text, setText] = useState('');
  const thread = useLoad<FeedbackThread, FeedbackThread>(() => getFeedbackThread(feedbackId), {
    tag: '[feedback] thread load failed:',
    key: [feedbackId, asAdmin],
    initial: { feedback: preview ?? null, replies: [] },
  });
  useEffect(() => void markFeedbackRead({ feedbackId, asAdmin }), [feedbackId, asAdmin]);

  const body = text.trim();
  const isLoaded = !thread.isLoading && !thread.error;
  const sending = useAction(
    () => sendReply({ feedbackId, body, asAdmin }, isLoaded ? thread.data.replies : null),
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
    text,
    setText,
    send,
    isSending: sending.isBusy,
  };
}
