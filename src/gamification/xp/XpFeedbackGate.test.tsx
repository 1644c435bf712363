import { act, fireEvent, render, screen } from '@testing-library/react-native';

import { BottomSheet } from '@/ui/sheet/BottomSheet';
import { ThemeProvider } from '@/ui/theme/ThemeProvider';

import { watchAwards } from './awardWatcher';
import { XpFeedbackGate } from './XpFeedbackGate';

jest.mock('./awardWatcher', () => ({ watchAwards: jest.fn(() => ({ stop() {} })) }));

test('the equal awards of a season are read aloud once, and the next one after them', async () => {
  jest.useFakeTimers();
  render(<XpFeedbackGate userId="member" />, { wrapper: ThemeProvider });
  await act(() => jest.runAllTimersAsync());
  const [, { onAward }] = jest.mocked(watchAwards).mock.lastCall!;
  const award = { user_id: 'member', xp: 5, created_at: '2027-01-01T00:00:00Z' };
  act(() => {
    for (const id of ['1', '2']) onAward({ ...award, id, event_type: 'episode_watched' });
    onAward({ ...award, id: '3', event_type: 'season_completed' });
  });
  // A screen reader announces a text that is mounted anew.
  const text = screen.getByText('تماشای قسمت');
  act(() => jest.advanceTimersByTime(3000));
  expect(screen.getByText('تماشای قسمت') === text).toBe(true);
  act(() => jest.advanceTimersByTime(3000));
  screen.getByText('پایان فصل');
});

test('a level reached while the last celebration fades out is celebrated too', async () => {
  jest.useFakeTimers();
  render(<XpFeedbackGate userId="member" />, { wrapper: ThemeProvider });
  await act(() => jest.runAllTimersAsync());
  const [, { onLevelUp }] = jest.mocked(watchAwards).mock.lastCall!;
  const reach = (level: number) =>
    act(() => onLevelUp({ level, title: 'Passer-by', totalXp: 100 }));
  reach(2);
  fireEvent.press(screen.getByText('Continue'));
  reach(3);
  act(() => jest.advanceTimersByTime(5000));
  screen.getByText('Level 3');
});

test('rewards wait for an open sheet and the next one, also if that is removed while it is open', async () => {
  jest.useFakeTimers();
  const withSheet = (sheet: 'open' | 'closed' | null) => (
    <XpFeedbackGate userId="member">
      {sheet && (
        <BottomSheet visible={sheet === 'open'} label="Menu" onClose={() => {}}>
          {null}
        </BottomSheet>
      )}
    </XpFeedbackGate>
  );
  render(withSheet('open'), { wrapper: ThemeProvider });
  await act(() => jest.runAllTimersAsync());
  const [, { onAward, onLevelUp }] = jest.mocked(watchAwards).mock.lastCall!;
  const award = { id: '1', user_id: 'member', xp: 5, created_at: '2027-01-01T00:00:00Z' };
  act(() => {
    onAward({ ...award, event_type: 'episode_watched' });
    onLevelUp({ level: 2, title: 'Passer-by', totalXp: 100 });
  });
  for (const sheet of ['closed', 'open', null] as const) {
    expect(screen.queryByText(/Level 2|XP/)).toBeNull();
    screen.rerender(withSheet(sheet));
    act(() => jest.advanceTimersByTime(250));
  }
  act(() => jest.advanceTimersByTime(250));
  screen.getByText('Level 2');
  screen.getByText('+۵ XP');
});
