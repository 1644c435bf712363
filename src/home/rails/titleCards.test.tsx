import { act, render, screen } from '@testing-library/react-native';

import { DAY_MS } from '@/core/values/calendarDay';

import { UpNextCard } from './titleCards';

jest.mock('@react-navigation/native', () => ({ useNavigation: () => ({}) }));

test("a coming episode's day moves on at midnight without a load", () => {
  jest.useFakeTimers({ now: new Date(2027, 0, 10, 20) });
  const item = { key: 'tv-1', media_type: 'tv', title: 'Harbour', dateISO: '2027-01-11' };
  render(<UpNextCard item={item as never} />);
  screen.getByText('فردا');
  act(() => jest.advanceTimersByTime(DAY_MS / 2));
  screen.getByText('امروز');
});
