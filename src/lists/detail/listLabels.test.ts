/*
 * Checks the list labels in English, along with the share message, through tables of inputs and
 * expected text. The stats cases join count, noun and years into one string, so the helpers are
 * tested together.
 */
import { settings } from '@/core/settings';
import { translateToEnglish as t } from '@/i18n/i18n';

import {
  computeListDetailStats,
  getListDetailCountLabel,
  getListDetailYearLabel,
  listDescriptionWithoutImport,
  listImportBadge,
} from './listLabels';
import { listShareMessage } from './shareLinks';

const film = (releaseDate: string | null = null) => ({ mediaType: 'movie', releaseDate }) as const;
const show = (releaseDate: string | null = null) => ({ mediaType: 'tv', releaseDate }) as const;

// In the second case one film ties with one series, and the film noun wins. In the third, "soon"
// gives no year and both series fall in 2010, so the year label is singular.
test.each([
  [[], '0 Titles, null Year'],
  [[film('1999-05-01'), show('2005')], '1 Movie, 1999–2005 Years'],
  [[film('soon'), show('2010-01-02'), show('2010')], '2 Shows, 2010 Year'],
])('the stats of %j are %s', (items, expected) => {
  const stats = computeListDetailStats(items);
  const count = `${stats.countValue} ${getListDetailCountLabel(t, stats)}`;
  expect(`${count}, ${stats.yearRange} ${getListDetailYearLabel(t, stats)}`).toBe(expected);
});

// The badge accepts a source that ends with the text, but removing the phrase needs a period,
// hence the unchanged Trakt case. A line break before the period defeats the pattern; the IMDb
// case still gets its badge from the looser word test.
test.each([
  [
    'Imported from Letterboxd. My favourites. All.',
    'Imported from Letterboxd',
    'My favourites. All.',
  ],
  ['imported from   Trakt ', 'Imported from Trakt', 'imported from   Trakt'],
  ['An IMDb import. New', 'Imported from IMDb', 'An IMDb import. New'],
  ['Imported from ', null, 'Imported from'],
  ['Imported from Trakt\nand more.', null, 'Imported from Trakt\nand more.'],
  ['Imported from IMDb\nand more', 'Imported from IMDb', 'Imported from IMDb\nand more'],
])('the description %j has the badge %s beside %j', (description, badge, rest) => {
  expect(listImportBadge({ description })).toBe(badge);
  expect(listDescriptionWithoutImport({ description })).toBe(rest);
});

// A title of spaces counts as missing, and a list without an id links to the lists page.
test.each([
  [{ id: '42', title: ' My Picks ' }, 'My Picks', '/lists/42'],
  [{ id: '7', sourceType: 'official', title: ' ' }, 'Vondrel list', '/official/7'],
  [{}, 'Vondrel list', '/lists'],
] as const)('%j is shared as %s with the path %s', (list, name, path) => {
  expect(listShareMessage(list)).toBe(`${name} on Vondrel\n${settings.productWebOrigin}${path}`);
});
