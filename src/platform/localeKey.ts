/**
 * Where the chosen language is stored. The browser reads it before anything else starts, and
 * `public/english.html` sets it.
 */
export const LOCALE_STORAGE_KEY = 'vondrel_locale';
