import { act, fireEvent, render, screen } from '@testing-library/react-native';

import { ThemeProvider } from '@/ui/theme/ThemeProvider';

import { watchAwards } from './awardWatcher';
import { XpFeedbackGate } from './XpFeedbackGate';

jest.mock('./awardWatcher', () => ({ watchAwards: jest.fn(() => ({ stop() {} })) }));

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
