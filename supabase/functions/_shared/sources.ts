/** Shorter than the app's own timeout. */
const TIMEOUT_MS = 8000;

type Options = { key?: string; body?: unknown; headers?: Record<string, string> };

/** JSON from an outside source; null for a 404. */
export async function readSource<T>(
  address: string,
  { key, body, headers }: Options = {},
): Promise<T | null> {
  const response = await fetch(address, {
    method: body ? 'POST' : 'GET',
    headers: {
      accept: 'application/json',
      ...headers,
      ...(body ? { 'content-type': 'application/json' } : {}),
      ...(key ? { authorization: `Bearer ${key}` } : {}),
    },
    body: body ? JSON.stringify(body) : undefined,
    signal: AbortSignal.timeout(TIMEOUT_MS),
  });
  if (response.status === 404) return null;
  if (!response.ok) throw new Error(`${new URL(address).host} returned ${response.status}`);
  return (await response.json()) as T;
}
