import { dateText } from './dateText';

declare const setTimeZone: (zone: string) => void;

test('a time is right after a journey to a zone that agrees with the last one in winter only', () => {
  const hour = (instant: string) =>
    dateText(new Date(instant), { hour: '2-digit', hourCycle: 'h23' }, 'en-US');
  setTimeZone('Europe/Helsinki');
  expect(hour('2027-01-10T10:00:00Z')).toBe('12');
  // Summer time begins a month later here.
  setTimeZone('Africa/Cairo');
  expect(hour('2027-04-10T10:00:00Z')).toBe('12');
});
