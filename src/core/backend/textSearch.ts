/** A LIKE pattern that matches just this text: its wildcards and backslashes lose their meaning. */
export const literalPattern = (text: string) => text.replace(/[%_\\]/g, '\\$&');

/** A regular expression that matches just this text. A LIKE pattern in a URL can't hold "*". */
export const literalRegex = (text: string) => text.replace(/[\\^$.*+?()[\]{}|]/g, '\\$&');

/** A LIKE pattern that finds the text anywhere. "%" and "_" in it act as wildcards. */
export function containsPattern(text: string): string {
  return `%${text.replaceAll('\\', '\\\\')}%`;
}

/** The argument of `.or()` for rows with the text in any of the columns. No text can alter it. */
export function anyColumnContains(columns: string[], text: string): string {
  const quoted = `"${containsPattern(text).replace(/["\\]/g, '\\$&')}"`;
  return columns.map((column) => `${column}.ilike.${quoted}`).join(',');
}
