import { textOrNull } from '@/core/jsonValues';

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
