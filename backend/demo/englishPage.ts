import { LOCALE_STORAGE_KEY } from '../../src/platform/localeKey.ts';
import { page } from '../server/pages.ts';

export const ENGLISH_PATH = '/english';

/** The app starts in Persian. This page stores English as the browser's choice and opens the app. */
export function englishPage(): Response {
  const script = `localStorage.setItem('${LOCALE_STORAGE_KEY}', 'en'); location.replace('/');`;
  return page('Opening the app in English', `<script>${script}</script>`);
}
