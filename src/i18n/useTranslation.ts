import { useSyncExternalStore } from 'react';

import { ensureI18nSync, i18n } from './i18n';
import type { AppLocale } from './locales';
import type { Translate } from './textKeys';

type Translation = { t: Translate; language: AppLocale };

/**
 * One shared object per language, so that a component given `t` re-renders only on a language
 * change.
 */
const translations = new Map<string, Translation>();

function currentTranslation(): Translation {
  const language = ensureI18nSync().language as AppLocale;
  let translation = translations.get(language);
  if (!translation) {
    translation = { t: i18n.getFixedT(language) as Translate, language };
    translations.set(language, translation);
  }
  return translation;
}

function subscribe(onChange: () => void): () => void {
  i18n.on('languageChanged', onChange);
  return () => i18n.off('languageChanged', onChange);
}

/** The translate function and the current language; a language change re-renders the caller. */
export function useTranslation(): Translation {
  return useSyncExternalStore(subscribe, currentTranslation);
}
