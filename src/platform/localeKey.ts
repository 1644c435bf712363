/** Where the chosen language is stored; the browser reads it before anything else starts. */
export const LOCALE_STORAGE_KEY = 'vondrel_locale';
