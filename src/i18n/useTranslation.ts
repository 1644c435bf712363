import { useTranslation as useRuntime } from 'react-i18next';

import type { AppLocale } from './locales';
import type { Translate } from './textKeys';

/** The translate function and the language of the moment; a change of language draws the caller anew. */
export function useTranslation(): { t: Translate; language: AppLocale } {
  const { t, i18n } = useRuntime();
  return { t: t as Translate, language: i18n.language as AppLocale };
}
