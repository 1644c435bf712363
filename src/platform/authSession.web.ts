import { maybeCompleteAuthSession, openAuthSessionAsync } from 'expo-web-browser';

// The sign-in returns to the app itself: this window only passes its URL to the opener.
maybeCompleteAuthSession();

const WIDTH = 500;
const HEIGHT = 650;

let popup: Window | null = null;

export async function openAuthSession(
  findUrl: () => Promise<string>,
  redirectTo: string,
): Promise<string | null> {
  // A fixed name could find a window of an earlier attempt, and that may be this one.
  const windowName = `sign-in-${Date.now()}`;
  const left = (window.screen.width - WIDTH) / 2;
  const top = (window.screen.height - HEIGHT) / 2;
  // Safari opens a window only with the press itself, not once the URL is known.
  popup = window.open('', windowName, `width=${WIDTH},height=${HEIGHT},left=${left},top=${top}`);
  if (!popup)
    throw new Error('The browser blocked the sign-in window. Allow pop-ups and try again.');
  try {
    const result = await openAuthSessionAsync(await findUrl(), redirectTo, { windowName });
    return result.type === 'success' ? result.url : null;
  } catch (error) {
    popup.close();
    throw error;
  }
}

export function showAuthSession(): boolean {
  if (!popup || popup.closed) return false;
  popup.focus();
  return true;
}
