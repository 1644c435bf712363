import { openAuthSessionAsync } from 'expo-web-browser';

/**
 * Shows a sign-in page in the browser until it leads to `redirectTo`. Returns the whole address that it
 * led to; null when cancelled.
 */
export async function openAuthSession(
  findUrl: () => Promise<string>,
  redirectTo: string,
): Promise<string | null> {
  const result = await openAuthSessionAsync(await findUrl(), redirectTo);
  return result.type === 'success' ? result.url : null;
}

/** Brings an open sign-in page to the front; false when there is none. On a phone it covers the app anyway. */
export const showAuthSession = (): boolean => false;
