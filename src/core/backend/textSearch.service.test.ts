import { queryCopy } from '@backend/testing/queryCopy';

import { searchPattern, searchRegex } from './textSearch';

test('the app and the database search by the same expression, which finds the text itself', async () => {
  const queries = [
    ' كتابخانهٔ ۀ آب\u200cها ',
    '0123456789 ۰۱۲۳۴۵۶۷۸۹ ٠١٢٣٤٥٦٧٨٩',
    '\\1^$.*+?()[]{}|-&/"%_',
    '👨‍👩‍👧',
    'ه'.repeat(201),
    '',
  ];
  const texts = queries.map((query) => `('${query}')`).join();
  const stored = await queryCopy(
    `select private.search_regex(query) as regex from (values ${texts}) queries (query)`,
  );
  expect(stored).toEqual(queries.map((query) => ({ regex: searchRegex(query) })));
  expect(queries.filter((query) => !searchPattern(query).test(query))).toEqual([]);
}, 60_000);

test('a name with a half-space is found without it, but no word across a space', () => {
  expect(searchPattern('فيلمهای').test('فیلم\u200cهای شب')).toBe(true);
  expect(searchPattern('نام').test('جهان امروز')).toBe(false);
});
