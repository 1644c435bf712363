import { english } from './en/dictionary';
import { persian } from './fa/dictionary';

type Tree = { [key: string]: string | Tree };

/** Every text by its dotted path. */
function texts(tree: Tree, path = ''): [string, string][] {
  return Object.entries(tree).flatMap(([key, value]): [string, string][] =>
    typeof value === 'string' ? [[path + key, value]] : texts(value, `${path}${key}.`),
  );
}

function placeholders(text: string): string[] {
  return (text.match(/\{\{\w+\}\}/g) ?? []).sort();
}

/** English writes the number 1 into these; in Persian they serve nought as well. */
const ONLY_IN_PERSIAN = [
  'watchlist.loadMoreLeft_one',
  'playback.episodesInProgress_one',
  'playback.moviesInProgress_one',
  'playback.inProgressBadge_one',
];

test('both languages have the same texts with the same placeholders', () => {
  const englishTexts = texts(english);
  const persianTexts = new Map(texts(persian));
  expect([...persianTexts.keys()].sort()).toEqual(englishTexts.map(([key]) => key).sort());

  const differing = englishTexts.filter(([key, text]) => {
    const wanted = ONLY_IN_PERSIAN.includes(key) ? ['{{count}}'] : placeholders(text);
    return String(wanted) !== String(placeholders(persianTexts.get(key) ?? ''));
  });
  expect(differing).toEqual([]);
  expect([...englishTexts, ...persianTexts].filter(([, text]) => !text.trim())).toEqual([]);
});

test('Persian texts keep names in place that are Latin, begin with a number or end with a mark', () => {
  const name = /\{\{(name|title|username|query|question|removed|fileName)\}\}/;
  const disturbed = texts(persian).filter(([, text]) => {
    const around = text.replace(/\u2068.*?\u2069/g, '\u2068');
    // A browser looks into an isolate at the start for the direction of the whole text.
    return name.test(around) || /^[«✓ ]*\u2068/.test(around);
  });
  expect(disturbed).toEqual([]);
});
