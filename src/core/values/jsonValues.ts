// Readers for JSON of unknown shape: responses, stored state and imported files.

export type JsonRecord = Record<string, unknown>;

/** Null for text that is not JSON. */
export function parseJson(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return null;
  }
}

/** Whether a value is an object; an array is not. */
export function isRecord(value: unknown): value is JsonRecord {
  return typeof value === 'object' && value !== null && !Array.isArray(value);
}

export function recordOf(value: unknown): JsonRecord {
  return isRecord(value) ? value : {};
}

/** The items of an array, which are not checked; none for anything else. */
export function listOf<Item = unknown>(value: unknown): Item[] {
  return Array.isArray(value) ? value : [];
}

/** A response that may come as a list or as its JSON text; anything else counts as empty. */
export function parseJsonList(value: unknown): unknown[] {
  return listOf(typeof value === 'string' ? parseJson(value) : value);
}

/** Like `recordOf`, but also accepts a record's JSON text. */
export function parsedRecordOf(value: unknown): JsonRecord {
  return recordOf(typeof value === 'string' ? parseJson(value) : value);
}

export function textOrNull(value: unknown): string | null {
  return typeof value === 'string' ? value : null;
}

/** Trimmed text; null when it is blank or no text. */
export function trimmedTextOrNull(value: unknown): string | null {
  return textOrNull(value)?.trim() || null;
}

/** A text or a number as text; empty for anything else. */
export function textOf(value: unknown): string {
  return typeof value === 'number' ? String(value) : (textOrNull(value) ?? '');
}

/** A number or numeric text as a number; null for anything else. */
export function numberOrNull(value: unknown): number | null {
  const number = typeof value === 'number' || typeof value === 'string' ? Number(value) : NaN;
  return Number.isFinite(number) ? number : null;
}

export function numberOf(value: unknown): number {
  return numberOrNull(value) ?? 0;
}
