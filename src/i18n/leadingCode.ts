/**
 * A code such as "S01E02" at the head of a line. A line that reads from right to left would otherwise
 * turn round with it and tear the numbers after it from their words.
 */
export function leadingCode(code: string, rtl: boolean): string {
  return rtl ? `\u200F\u2066${code}\u2069` : code;
}
