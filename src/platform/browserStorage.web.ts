import { LOCALE_STORAGE_KEY } from './localeKey';

/** Where the browser blocks its storage, the mere mention of it throws. */
function isBlocked(): boolean {
  try {
    return !window.localStorage;
  } catch {
    return true;
  }
}

// The page then has a storage of its own, which lasts until it closes.
if (isBlocked()) {
  const locale = new URLSearchParams(window.location.search).get(LOCALE_STORAGE_KEY);
  const texts = new Map([[LOCALE_STORAGE_KEY, locale]]);
  const localStorage = {
    getItem: (key: string) => texts.get(key) ?? null,
    setItem: (key: string, text: string) => void texts.set(key, text),
    removeItem: (key: string) => void texts.delete(key),
  };
  Object.defineProperty(window, 'localStorage', { value: localStorage });
}
