import { act, renderHook } from '@testing-library/react-native';

import { setShowTogetherTabCache } from '@/core/account/showTogetherTab';
import { supabase } from '@/core/backend/supabase';

import { useTogetherTab } from './useTogetherTab';

jest.mock('@/core/backend/supabase', () => ({
  supabase: { auth: { getSession: jest.fn(), onAuthStateChange: jest.fn() } },
}));
jest.mock('@/core/account/displayPreferences', () => ({
  getCategoryPreferences: async () => ({}),
}));

test('the Together tab needs an e-mail address and follows the preference at once', async () => {
  const auth = jest.mocked(supabase.auth);
  auth.getSession.mockResolvedValue({ data: { session: { user: {} } }, error: null } as never);
  const subscription = { unsubscribe: jest.fn() };
  auth.onAuthStateChange.mockReturnValue({ data: { subscription } } as never);
  const { result } = renderHook(useTogetherTab);
  expect(result.current.isShown).toBe(true);
  await act(async () => {});
  expect(result.current.isShown).toBe(false);

  const announce = auth.onAuthStateChange.mock.calls[0]![0];
  act(() => void announce('TOKEN_REFRESHED', { user: { email: 'ann@vondrel.test' } } as never));
  expect(result.current.isShown).toBe(true);
  act(() => setShowTogetherTabCache(false));
  expect(result.current).toEqual({ hasAccess: true, isShown: false });
  act(() => setShowTogetherTabCache(true));
  act(() => void announce('SIGNED_OUT', null));
  expect(result.current.isShown).toBe(false);
});
