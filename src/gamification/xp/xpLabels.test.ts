import { buildXpToastMessage, formatXpEventTime, resolveXpEventMediaLabel } from './xpLabels';

test.each([
  [1234.6, 'movie_watched', '+1,234 XP · Movie Watched'],
  [5, 'a_new_kind', '+5 XP · a new kind'],
  [5, null, '+5 XP · XP Activity'],
])('the toast of %d XP for %s', (xp, eventType, message) => {
  expect(buildXpToastMessage({ xp, eventType }).message).toBe(message);
});

test.each([
  [{ title: ' Kettle ' }, 'Commented on Kettle'],
  [{ title: ' ', name: ' Pilot ' }, 'Pilot'],
  [{ season_number: 2, episode_number: 0 }, 'S2 · E0'],
  [{ season_number: 2 }, null],
])('the media line of a comment with %j', (metadata, line) => {
  expect(resolveXpEventMediaLabel({ event_type: 'comment_created', metadata })).toBe(line);
});

test('an unreadable time has no label', () => {
  expect([formatXpEventTime('soon'), formatXpEventTime(null)]).toEqual(['', '']);
});
