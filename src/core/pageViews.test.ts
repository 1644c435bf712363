/*
 * Drives the recorders with a mocked backend call and a fake clock, and reads the session key from
 * what would have been sent. Stored values carry over from one view to the next, so the order of
 * steps in the first test matters.
 */
import AsyncStorage from '@react-native-async-storage/async-storage';

import { supabase } from './backend/supabase';
import { recordContentView, recordPageView } from './pageViews';

jest.mock('./backend/supabase', () => ({
  supabase: { rpc: jest.fn(async () => ({ error: null })) },
}));
const rpc = supabase.rpc as jest.Mock;

async function sessionAfterView(): Promise<string> {
  rpc.mockClear();
  recordPageView();
  // The recorder returns no promise to await, so this yields until the storage reads are done and
  // the call is made.
  while (rpc.mock.calls.length === 0) await Promise.resolve();
  return rpc.mock.calls[0][1].p_session_key;
}

test('a visit lasts until 30 minutes pass without a view', async () => {
  const clock = jest.spyOn(Date, 'now').mockReturnValue(1_000_000_000);
  const first = await sessionAfterView();
  // Exactly 30 minutes still belongs to the visit, and this view restarts the limit.
  clock.mockReturnValue(1_000_000_000 + 1_800_000);
  expect(await sessionAfterView()).toBe(first);
  // One millisecond over the limit, counted from the previous view.
  clock.mockReturnValue(1_000_000_000 + 3_600_001);
  const second = await sessionAfterView();
  expect(second).not.toBe(first);
  // Text that is no number must start a new visit, even though the clock has not moved.
  await AsyncStorage.setItem('vondrel_session_started', 'yesterday');
  expect(await sessionAfterView()).not.toBe(second);
  clock.mockRestore();
});

test('a content view without an id is not sent', () => {
  rpc.mockClear();
  recordContentView('tv', '  ', 'Untitled');
  expect(rpc).not.toHaveBeenCalled();
  recordContentView('tv', 1399);
  expect(rpc).toHaveBeenCalledWith(
    'record_content_view',
    expect.objectContaining({ p_entity_id: '1399' }),
  );
});
