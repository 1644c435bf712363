import { localizedEpisodeName } from './localizedEpisodeName';

test.each([
  ['', 3, 'Episode 3', 'قسمت 3'],
  [' ', null, null, null],
  ['قسمت ۵', 1, 'Episode 5', 'قسمت ۵'],
  ['Episode 05', 1, 'Episode 05', 'قسمت 5'],
  ['episode·7', 1, 'episode·7', 'قسمت 7'],
  ['قسمت آخر', 9, 'Episode 9', 'قسمت آخر'],
  ['قسمت آخر', null, 'قسمت آخر', 'قسمت آخر'],
  ['قسمت 2: Pilot', 2, 'قسمت 2: Pilot', 'قسمت 2: Pilot'],
  [' Room 12 ', 4, 'Room 12', 'Room 12'],
])('the episode name "%s" of number %s', (name, episodeNumber, english, persian) => {
  expect(localizedEpisodeName(name, { episodeNumber })).toBe(english);
  expect(localizedEpisodeName(name, { episodeNumber, language: 'fa' })).toBe(persian);
});
