/** A response that may come as a list or as its JSON text; anything else counts as empty. */
export function parseJsonList(data: unknown): unknown[] {
  if (typeof data !== 'string') return Array.isArray(data) ? data : [];
  try {
    const parsed: unknown = JSON.parse(data);
    return Array.isArray(parsed) ? parsed : [];
  } catch {
    return [];
  }
}
