import { act, renderHook } from '@testing-library/react-native';

import { signInApp } from '@backend/testing/appMember';
import { expectWarning } from '@backend/testing/warnings';

import { getEpisodeActivity } from './episodeActivity';
import { getQuickFeedbackPromptEnabled } from './promptFlags';
import type { QuickFeedbackItem } from './quick/items';
import { useQuickFeedbackForm } from './quick/useQuickFeedbackForm';
import { saveEpisodeFeedback } from './saveFeedback';

const target = { tmdbId: 1, seasonNumber: 1, episodeNumber: 1 };

/** Signs another account in before the response to such a request is delivered. */
function switchAccountDuring(method: string, path: string) {
  const send = globalThis.fetch;
  const spy = jest.spyOn(globalThis, 'fetch').mockImplementation(async (address, options) => {
    const response = await send(address, options);
    if (String(address).includes(path) && options?.method === method) {
      spy.mockRestore();
      await signInApp();
    }
    return response;
  });
}

beforeEach(() => signInApp());

test("a late save does not turn the next account's prompt off", async () => {
  const item = { ...target, mediaType: 'tv', title: 'Show' } as QuickFeedbackItem;
  const { result } = renderHook(() => useQuickFeedbackForm({ item, onClose: jest.fn() }));
  act(() => result.current.setDontShowAgain(true));
  switchAccountDuring('POST', 'episode_activity');
  await act(() => result.current.save());
  expect(await getQuickFeedbackPromptEnabled()).toEqual({ success: true, data: true });
});

test('feedback that waited for its stored row is not saved for the next account', async () => {
  expectWarning('[episodeActivity]');
  switchAccountDuring('GET', 'episode_activity');
  const saved = await saveEpisodeFeedback({ ...target, comment: 'Mine.' });
  expect(saved.success).toBe(false);
  expect((await getEpisodeActivity(target)).data).toBeNull();
});
