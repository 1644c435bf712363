import { act, renderHook, waitFor } from '@testing-library/react-native';

import { useWhatToWatch } from './useWhatToWatch';

const mockAnswer: Record<string, (response: { body: object }) => void> = {};

jest.mock('@react-navigation/native', () => jest.requireActual('@backend/testing/focusOnMount'));
jest.mock('@/taste/wizard/savedSelection', () => ({ loadExistingSelection: async () => ({}) }));
jest.mock('@/taste/aiRequest', () => ({
  requestAi: (_: string, { mood }: { mood: string }) =>
    new Promise((resolve) => (mockAnswer[mood] = resolve)),
}));
jest.mock('@/core/backend/supabase', () => {
  // Serves as access state, mood state and recommendation set.
  const data = { has_access: true, today: 'calm', items: [{ tmdb_id: 1, title: 'Crowd' }] };
  const same = () => request;
  const request = Object.assign(Promise.resolve({ data }), { throwOnError: same, setHeader: same });
  return { supabase: { rpc: () => request } };
});

test("the model's picks for an earlier mood do not show under the next one", async () => {
  const { result } = renderHook(() => useWhatToWatch(jest.fn()));
  const titles = () => result.current.picks?.items.map(({ title }) => title);
  const answer = (mood: string) =>
    act(async () => mockAnswer[mood]!({ body: { items: [{ tmdbId: 2, title: mood }] } }));
  await waitFor(() => expect(titles()).toEqual(['Crowd']));

  await act(() => result.current.choice.run('funny'));
  await answer('calm');
  expect([titles(), result.current.aiPending]).toEqual([['Crowd'], true]);
  await answer('funny');
  expect([titles(), result.current.aiPending]).toEqual([['Crowd', 'funny'], false]);
});
