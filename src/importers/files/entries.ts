import { isRecord, type JsonRecord, parseJson } from '@/core/jsonValues';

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
export function textOf(value: unknown): string {
  return typeof value === 'string' || typeof value === 'number' ? String(value).trim() : '';
}

/** The objects of a JSON array; none when the text is anything else. */
export function parseRecords(text: string): JsonRecord[] {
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
  const number = Number(textOf(value));
  return Number.isInteger(number) && number > 0 && number <= MAX_INTEGER ? number : null;
}
