import { changeKeys, effectOn } from './keyChange';

test('a change that names old padded keys, as they are shown, applies to them', () => {
  const stored = ['S01E01', 'S01E02', 'S1E3'];
  const change = { add: [], remove: ['S01E02', 'S1E3'] };
  expect(changeKeys(stored, change)).toEqual(['S01E01']);
  expect(effectOn(stored, change)).toEqual(change);
  expect(effectOn(stored, { add: [...stored, 'S1E4'], remove: [] }).add).toEqual(['S1E4']);
});
