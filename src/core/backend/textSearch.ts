/** A LIKE pattern that matches just this text: its wildcards and backslashes lose their meaning. */
export const literalPattern = (text: string) => text.replace(/[%_\\]/g, '\\$&');

/** A regular expression that matches just this text. A LIKE pattern in a URL can't hold "*". */
export const literalRegex = (text: string) => text.replace(/[\\^$.*+?()[\]{}|]/g, '\\$&');

/**
 * Regular expressions for what keyboards and catalogues write in several ways: half-spaces, Persian letters, digits.
 * `private.search_regex` has the same.
 */
const SPELLINGS = [
  '[ \u200c]',
  '[یيى]',
  '[کك]',
  '[اآأإ]',
  '(?:ه\u0654?|ۀ)',
  '[0۰٠]',
  '[1۱١]',
  '[2۲٢]',
  '[3۳٣]',
  '[4۴٤]',
  '[5۵٥]',
  '[6۶٦]',
  '[7۷٧]',
  '[8۸٨]',
  '[9۹٩]',
];

/** For `imatch`: finds the text anywhere and in any spelling, "باغ شيشه ای" also in "باغ شیشه‌ای". */
export const searchRegex = (query: string) =>
  SPELLINGS.reduce(
    (regex, spelling) => regex.replace(new RegExp(spelling, 'g'), spelling),
    literalRegex(query.trim().slice(0, 200)),
  );

/** Where a half-space may have been left out of a word: after a letter that joins the next one. */
const GAPS = /[بپتثجچحخسشصضطظعغفقكکگلمنهيىی](?=[آ-غف-يپ-ی])/g;
const GAP_MARK = '\0';

/**
 * Finds the text in what the member has: as `searchRegex` does, and also "باغ شیشهای" in "باغ شیشه‌ای". That would be
 * slow in names of all members, as no index helps.
 */
export const searchPattern = (query: string) =>
  new RegExp(
    searchRegex(query.replace(GAPS, `$&${GAP_MARK}`)).replaceAll(GAP_MARK, '\u200c?'),
    'i',
  );

/** The argument of `.or()` for rows with the text in any of the columns. No text can alter it. */
export function anyColumnContains(columns: string[], text: string): string {
  const quoted = `"${searchRegex(text).replace(/["\\]/g, '\\$&')}"`;
  return columns.map((column) => `${column}.imatch.${quoted}`).join(',');
}
