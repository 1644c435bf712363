import { LOCALE_STORAGE_KEY } from './localeKey';

/** Null where the browser blocks it: even to mention it throws there. */
function storageOf(page: Window | null): Storage | null {
  try {
    return page?.localStorage ?? null;
  } catch {
    return null;
  }
}

/** Lasts until the page closes. */
function createStorage() {
  const locale = new URLSearchParams(window.location.search).get(LOCALE_STORAGE_KEY);
  const texts = new Map([[LOCALE_STORAGE_KEY, locale]]);
  return {
    getItem: (key: string) => texts.get(key) ?? null,
    setItem: (key: string, text: string) => void texts.set(key, text),
    removeItem: (key: string) => void texts.delete(key),
  };
}

if (!storageOf(window)) {
  // The window in which Google signs a member in hands over its result through the storage.
  const value = storageOf(window.opener) ?? createStorage();
  Object.defineProperty(window, 'localStorage', { value });
}
