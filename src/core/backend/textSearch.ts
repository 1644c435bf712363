/** A LIKE pattern that matches just this text: its wildcards and backslashes lose their meaning. */
export const literalPattern = (text: string) => text.replace(/[%_\\]/g, '\\$&');

/** A regular expression that matches just this text. A LIKE pattern in a URL can't hold "*". */
export const literalRegex = (text: string) => text.replace(/[\\^$.*+?()[\]{}|]/g, '\\$&');

/**
 * Characters that keyboards and catalogues write in different ways: half-spaces, Arabic letters, digits.
 * `private.search_regex` has the same.
 */
const ALIKE = [
  ' \u200c',
  'یيى',
  'کك',
  'اآأإ',
  'هۀ',
  ...Array.from('۰۱۲۳۴۵۶۷۸۹', (digit, value) => `${value}${digit}${'٠١٢٣٤٥٦٧٨٩'[value]}`),
];
const VARIANT = new RegExp(`[${ALIKE.map((alike) => alike.slice(1)).join('')}]`, 'g');
/** Marks of direction, which some keyboards add, and the hamza of "هٔ". */
const MARKS = /[\u200e\u200f\u202a-\u202e\u2066-\u2069\u0654]/g;

/** The text in the spelling that searches compare. */
function plainSpelling(text: string): string {
  return text
    .replace(MARKS, '')
    .replace(VARIANT, (letter) => ALIKE.find((alike) => alike.includes(letter))![0]!)
    .trim();
}

/** The text as searches compare it: the part "باغ شيشه ای" is found in "باغ شیشه‌ای". */
export const searchForm = (text: string) => plainSpelling(text).toLowerCase();

/** Tells which texts contain the query, by the same rules as `searchRegex`. */
export function textFinder(query: string): (text: string | null | undefined) => boolean {
  const wanted = searchForm(query);
  return (text) => text != null && searchForm(text).includes(wanted);
}

/** For `imatch`: finds the text anywhere and in any spelling. */
export function searchRegex(query: string): string {
  const letters = Array.from(plainSpelling(query), (letter) => {
    const alike = ALIKE.find((group) => group.startsWith(letter));
    return alike ? `[${alike}]` : literalRegex(letter);
  });
  return letters.join('').replaceAll('[هۀ]', '[هۀ]\u0654?');
}

/** The argument of `.or()` for rows with the text in any of the columns. No text can alter it. */
export function anyColumnContains(columns: string[], text: string): string {
  const quoted = `"${searchRegex(text).replace(/["\\]/g, '\\$&')}"`;
  return columns.map((column) => `${column}.imatch.${quoted}`).join(',');
}
