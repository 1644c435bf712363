import { genreNames } from './genreNames';

test('genres are named in the language of the interface, whatever the title is translated into', () => {
  const genres = [
    { id: 10759, name: 'اکشن و ماجراجویی' },
    { id: 18, name: '' },
    { id: 1, name: 'Noir' },
  ];
  expect(genreNames({ genres })).toEqual(['Action & Adventure', 'Drama', 'Noir']);
  expect(genreNames({ genres }, 'fa')).toEqual(['اکشن و ماجراجویی', 'Drama', 'Noir']);
  expect(genreNames({})).toEqual([]);
});
