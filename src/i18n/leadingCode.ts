/**
 * Isolates a code such as "S01E02" at the start of a line. It would otherwise flip a right-to-left
 * line and separate the following numbers from their words.
 */
export function leadingCode(code: string, rtl: boolean): string {
  return rtl ? `\u200F\u2066${code}\u2069` : code;
}
