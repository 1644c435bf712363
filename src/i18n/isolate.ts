/**
 * Keeps a code such as "S01E02" in one piece among texts of either direction. A line that begins with it
 * then reads as the rest of the line does.
 */
export function isolate(code: string): string {
  return `\u2066${code}\u2069`;
}
