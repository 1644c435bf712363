import { isRecord, type JsonRecord, parseJson, textOf } from '@/core/values/jsonValues';

/** One text file of an export. */
export type ImportFileEntry = { name: string; text(): Promise<string> };

export function textEntry(name: string, text: string): ImportFileEntry {
  return { name, text: async () => text };
}

export function baseName(path: string): string {
  return path.slice(path.lastIndexOf('/') + 1);
}

/** The objects in a value that should be an array. */
export function recordsOf(value: unknown): JsonRecord[] {
  return Array.isArray(value) ? value.filter(isRecord) : [];
}

/** A text or number as trimmed text; empty for anything else. */
export function trimmedText(value: unknown): string {
  return textOf(value).trim();
}

/** More would exhaust a phone's memory. Each entry of a long history has five. */
const MAX_OBJECTS = 5_000_000;

/** The objects of a JSON array; none when the text is anything else. Throws when there are too many. */
export function parseRecords(text: string): JsonRecord[] {
  let count = 0;
  for (const bracket of '{[')
    for (let at = text.indexOf(bracket); at >= 0; at = text.indexOf(bracket, at + 1))
      if (++count > MAX_OBJECTS) throw new Error('file is too large');
  return recordsOf(parseJson(text));
}

/** An entry's text; empty when it cannot be read. */
export function readEntry(entry: ImportFileEntry): Promise<string> {
  return entry.text().catch(() => '');
}

/** The largest value of an integer column; one row beyond it would get its whole chunk refused. */
export const MAX_INTEGER = 2 ** 31 - 1;

/** A whole number above 0, also from text; null for anything else. */
export function positiveInt(value: unknown): number | null {
  const number = Number(trimmedText(value));
  return Number.isInteger(number) && number > 0 && number <= MAX_INTEGER ? number : null;
}
