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

test('a Persian text that begins with a name or quotes one isolates it, as it may be Latin', () => {
  const bareName = /(^|«)\{\{(name|title|username|query|question)\}\}/;
  const turned = texts(persian).filter(([, text]) => bareName.test(text));
  expect(turned).toEqual([]);
});
