import { act, renderHook, waitFor } from '@testing-library/react-native';

import { writeProfileSwitches } from '@/core/account/profileSwitches';
import { getShowTogetherTabCache } from '@/core/account/showTogetherTab';
import { showDialog } from '@/platform/dialog';
import { expectWarning } from '@backend/testing/warnings';

import { usePreferences } from './usePreferences';

jest.mock('@react-navigation/native', () => jest.requireActual('@backend/testing/focusOnMount'));
jest.mock('@/core/account/currentUser', () => ({ requireUserId: async () => 'ann' }));
jest.mock('@/platform/dialog');
jest.mock('@/core/account/profileSwitches', () => ({
  readProfileSwitches: async () => ({ quick_feedback_prompt_enabled: false }),
  writeProfileSwitches: jest.fn(async () => ({})),
}));

test('a refused switch goes back alone while another is being saved', async () => {
  const { result } = renderHook(usePreferences);
  await waitFor(() => expect(result.current.isLoading).toBe(false));
  expectWarning('[feed] Refused', '[preferences] save failed: Refused');
  jest.mocked(writeProfileSwitches).mockRejectedValueOnce(new Error('Refused'));
  act(() => result.current.change('quickFeedback', true));
  act(() => result.current.change('unlock_all_episodes', true));
  expect(result.current.values).toMatchObject({ quickFeedback: true, unlock_all_episodes: true });

  await waitFor(() => expect(writeProfileSwitches).toHaveBeenCalledTimes(2));
  expect(result.current.values).toMatchObject({ quickFeedback: false, unlock_all_episodes: true });
  expect(jest.mocked(showDialog).mock.calls).toEqual([[expect.any(String), 'Refused']]);
});

test('the Together tab follows its switch at once, and back when the save is refused', async () => {
  const { result } = renderHook(usePreferences);
  await waitFor(() => expect(result.current.isLoading).toBe(false));
  expectWarning('[preferences] save failed: Refused');
  const refusal = Object.assign(new Error('Refused'), { code: '42501' });
  jest.mocked(writeProfileSwitches).mockRejectedValueOnce(refusal);
  act(() => result.current.change('show_together_tab', false));
  expect(getShowTogetherTabCache()).toBe(false);

  await waitFor(() => expect(result.current.values.show_together_tab).toBe(true));
  expect(getShowTogetherTabCache()).toBe(true);
});
