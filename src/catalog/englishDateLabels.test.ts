import { DAY_MS, localDatePlusDays } from '@/core/values/calendarDay';

import {
  activitySectionLabel,
  airStampLabel,
  countdownLabel,
  daysUntilExactLabel,
  relativeDateLabel,
  timeAgoLabel,
} from './englishDateLabels';

const now = new Date(2025, 4, 25, 12);
const inDays = (days: number) => localDatePlusDays(days, now);
const inMinutes = (minutes: number) => new Date(now.getTime() + minutes * 60_000).toISOString();

test.each([
  [relativeDateLabel, 0, 'Today'],
  [relativeDateLabel, 365, 'In 365 days'],
  [relativeDateLabel, -14, '14 days ago'],
  [relativeDateLabel, -15, 'May 10, 2025'],
  [daysUntilExactLabel, -1, 'Today'],
  [daysUntilExactLabel, 2, '2 days'],
  [countdownLabel, 7, 'In 7 days'],
  [countdownLabel, 14, 'Next Week'],
  [countdownLabel, 15, 'Next Month'],
  [countdownLabel, 40, 'Jul 4, 2025'],
  [activitySectionLabel, 3, 'Today'],
  [activitySectionLabel, -6, 'This Week'],
  [activitySectionLabel, -10, 'Last Week'],
  [activitySectionLabel, -20, 'This Month'],
  [activitySectionLabel, -40, 'April'],
  [activitySectionLabel, -400, 'April 2024'],
])('%p of a date %i days away: %s', (label, days, text) => {
  expect(label(inDays(days), now)).toBe(text);
});

test('counts weeks within the same month', () => {
  const first = new Date(2025, 4, 2, 12);
  expect(countdownLabel(localDatePlusDays(20, first), first)).toBe('In 3 weeks');
});

test.each([
  [0.5, 'In 1 min'],
  [59.5, 'In 1 hour'],
  [-1, 'Just now'],
  [-59, '59 min ago'],
  [-180, '3 hours ago'],
])('an air stamp %d minutes ahead: %s', (minutes, text) => {
  expect(airStampLabel(inMinutes(minutes), null, now)).toBe(text);
});

test('an air stamp a day away or unreadable gives a day label', () => {
  expect(airStampLabel(inMinutes(23.6 * 60), null, now)).toBe('Tomorrow');
  expect(airStampLabel('soon', inDays(3), now)).toBe('In 3 days');
});

test.each([
  [6 + 23 / 24, '6d ago'],
  [34, '4w ago'],
  [35, 'Apr 20'],
  [-2, 'In 2 days'],
])('an age of %d days: %s', (days, text) => {
  expect(timeAgoLabel(new Date(now.getTime() - days * DAY_MS).toISOString(), now)).toBe(text);
});
