/** The fields of a JSON object; anything else, a list included, has none. */
export function fieldsOf(value: unknown): Record<string, unknown> {
  return value && typeof value === 'object' && !Array.isArray(value) ? { ...value } : {};
}

export function listOf(value: unknown): unknown[] {
  return Array.isArray(value) ? value : [];
}

/** A number or numeric text as a number; null for anything else. */
export function numberOrNull(value: unknown): number | null {
  const number = typeof value === 'number' || typeof value === 'string' ? Number(value) : NaN;
  return Number.isFinite(number) ? number : null;
}

export function numberOf(value: unknown): number {
  return numberOrNull(value) ?? 0;
}

export function textOrNull(value: unknown): string | null {
  return typeof value === 'string' ? value : null;
}

/** A text or a number as text; empty for anything else. */
export function textOf(value: unknown): string {
  return typeof value === 'number' ? String(value) : (textOrNull(value) ?? '');
}

/** The data of a backend call, or null if it fails in any way. Nothing is logged. */
export async function dataOrNull(call: PromiseLike<{ data: unknown }>): Promise<unknown> {
  try {
    return (await call).data;
  } catch {
    return null;
  }
}
