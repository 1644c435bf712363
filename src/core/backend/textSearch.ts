/** A LIKE pattern that matches just this text: its wildcards and backslashes lose their meaning. */
export const literalPattern = (text: string) => text.replace(/[%_\\]/g, '\\$&');

/** A regular expression that matches just this text. A LIKE pattern in a URL can't hold "*". */
export const literalRegex = (text: string) => text.replace(/[\\^$.*+?()[\]{}|]/g, '\\$&');

/**
 * Characters that keyboards and catalogues write in different ways: half-spaces, Arabic letters, digits.
 * `private.search_regex` has the same.
 */
const ALIKE = [
  ...[' \u200c', 'یيى', 'کك', 'اآأإ', 'هۀ'],
  ...['0۰٠', '1۱١', '2۲٢', '3۳٣', '4۴٤', '5۵٥', '6۶٦', '7۷٧', '8۸٨', '9۹٩'],
];
/** Marks of direction, which some keyboards add, and the hamza of "هٔ". */
const MARKS = /[\u200e\u200f\u202a-\u202e\u2066-\u2069\u0654]/g;

/** For `imatch`: finds the text anywhere and in any spelling, "باغ شيشه ای" also in "باغ شیشه‌ای". */
export function searchRegex(query: string): string {
  const text = query.replace(MARKS, '').replaceAll('\u200c', ' ').trim();
  return ALIKE.reduce(
    (regex, alike) => regex.replace(new RegExp(`[${alike}]`, 'g'), `[${alike}]`),
    literalRegex(text),
  ).replaceAll('[هۀ]', '[هۀ]\u0654?');
}

/** Finds the text in what the app holds, as `searchRegex` does in the database. */
export const searchPattern = (query: string) => new RegExp(searchRegex(query), 'i');

/** The argument of `.or()` for rows with the text in any of the columns. No text can alter it. */
export function anyColumnContains(columns: string[], text: string): string {
  const quoted = `"${searchRegex(text).replace(/["\\]/g, '\\$&')}"`;
  return columns.map((column) => `${column}.imatch.${quoted}`).join(',');
}
