export type AppLocale = 'en' | 'fa';

/** No screen uses this. @public */
export const SUPPORTED_LOCALES: readonly AppLocale[] = ['en', 'fa'];

const IRAN_BUILD = true;

/** Whether this build is the one for Iran: Persian catalogue texts, regional streaming services. */
export function isIranBuild(): boolean {
  return IRAN_BUILD;
}

export function getDefaultLocale(): AppLocale {
  return 'fa';
}

export function isSupportedLocale(locale: string | null): locale is AppLocale {
  return locale === 'en' || locale === 'fa';
}

export function isRtlLocale(locale: string): boolean {
  return locale === 'fa';
}
