import { act, renderHook, waitFor } from '@testing-library/react-native';

import { getCurrentUserIsAdmin } from '@/core/account/adminAccess';
import { signInApp } from '@backend/testing/appMember';
import { badRequest, interceptRequests, loseResponses } from '@backend/testing/requests';
import { expectWarning } from '@backend/testing/warnings';

import {
  addFeedbackReply,
  getFeedbackThread,
  listAllFeedback,
  listMyFeedback,
  submitUserFeedback,
} from './feedback';
import { useFeedbackThread } from './useFeedbackThread';

jest.mock('@react-navigation/native', () => jest.requireActual('@backend/testing/focusOnMount'));

test('feedback is checked before it is sent', async () => {
  await expect(submitUserFeedback({ category: 'bug' })).rejects.toThrow(
    'Sign in to send feedback.',
  );
  await signInApp();
  for (const [category, body, message] of [
    ['Bug', 'Hello', 'Pick Bug or Suggestion.'],
    ['bug', '  ', 'Write a short note before sending.'],
    ['bug', 'x'.repeat(4001), 'Keep feedback under 4000 characters.'],
  ]) {
    await expect(submitUserFeedback({ category, body } as never)).rejects.toThrow(message);
  }
  const { id } = await submitUserFeedback({ category: 'bug', body: ` ${'x'.repeat(4000)} ` });
  expect(await listMyFeedback({ limit: 0 })).toMatchObject([{ id, status: 'open' }]);
  const reply = await addFeedbackReply({ feedbackId: id, body: `${'x'.repeat(3999)}🎬 and more` });
  expect(reply.body).toHaveLength(3999);
});

test("a plain member neither reads another's thread nor answers as support", async () => {
  await signInApp();
  const theirs = await submitUserFeedback({ category: 'bug', body: 'Private' });
  await signInApp();
  const mine = await submitUserFeedback({ category: 'suggestion', body: 'Mine' });
  expect(await getCurrentUserIsAdmin()).toBe(false);
  expect(await listAllFeedback()).toMatchObject([{ id: mine.id }]);
  expect(await getFeedbackThread(theirs.id)).toEqual({ feedback: null, replies: [] });
  await expect(addFeedbackReply({ feedbackId: theirs.id, body: 'Hi' })).rejects.toThrow();
  await expect(
    addFeedbackReply({ feedbackId: mine.id, body: 'Hi', asAdmin: true }),
  ).rejects.toThrow();
});

test('a refused reply keeps its text; one whose response is lost shows once', async () => {
  expectWarning('[feedback] reply failed: refused');
  await signInApp();
  const { id: feedbackId } = await submitUserFeedback({ category: 'bug', body: 'Hello' });
  const { result } = renderHook(() => useFeedbackThread({ feedbackId }));
  await waitFor(() => expect(result.current.feedback).not.toBeNull());
  act(() => result.current.setText(' Still there '));
  async function sendTwice(restore: () => void) {
    act(() => [1, 2].forEach(result.current.send));
    await waitFor(() => expect(result.current.isSending).toBe(false), { timeout: 10_000 });
    restore();
  }
  await sendTwice(interceptRequests('POST', 'user_feedback_replies', badRequest));
  expect(result.current).toMatchObject({ text: ' Still there ', replies: [] });
  await sendTwice(loseResponses('POST', 'user_feedback_replies'));
  expect(result.current).toMatchObject({ text: '', replies: [{ body: 'Still there' }] });
  expect((await getFeedbackThread(feedbackId)).replies).toHaveLength(1);

  // The connection stays down after the reply has arrived, so the user sends it again.
  act(() => result.current.setText('Again'));
  const send = globalThis.fetch;
  const spy = jest.spyOn(globalThis, 'fetch').mockImplementation(async (address, options) => {
    const response = await send(address, options);
    return String(address).includes('/user_feedback') ? badRequest() : response;
  });
  await sendTwice(() => spy.mockRestore());
  expect(result.current.text).toBe('Again');
  await sendTwice(() => {});
  expect(result.current.text).toBe('');
  expect((await getFeedbackThread(feedbackId)).replies).toHaveLength(2);
});
