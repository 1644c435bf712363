import AsyncStorage from '@react-native-async-storage/async-storage';
import { createInstance } from 'i18next';

import { showDialog } from '@/platform/dialog';
import { translateDialogLabelsWith } from '@/platform/dialogLabels';
import { restartApp } from '@/platform/layoutDirection';
import { LOCALE_STORAGE_KEY } from '@/platform/localeKey';

import { applyRtlForLocale } from './direction';
import { english } from './en/dictionary';
import { persian } from './fa/dictionary';
import { getDefaultLocale, isSupportedLocale, type AppLocale } from './locales';
import { pluralCategory } from './pluralCategory';
import type { TextOptions, Translate } from './textKeys';

/** The one translation runtime of the app. Screens reach it through `useTranslation`. */
export const i18n = createInstance();

let hydrated = false;

/** The runtime, ready to translate at once, in the default language if nothing else is known yet. */
export function ensureI18nSync(): typeof i18n {
  if (i18n.isInitialized) return i18n;
  void i18n.init({
    resources: { en: { translation: english }, fa: { translation: persian } },
    lng: getDefaultLocale(),
    fallbackLng: 'en',
    initAsync: false,
    nsSeparator: false,
    interpolation: { escapeValue: false },
  });
  // The phone's JavaScript engine has no plural rules of its own.
  i18n.services.pluralResolver.getRule = (language: string) => ({
    select: (count: number) => pluralCategory(language, count),
    resolvedOptions: () => ({ pluralCategories: ['one', 'other'] }),
  });
  return i18n;
}

/** The runtime in the language that the user has chosen. */
export function ensureI18n(): Promise<typeof i18n> {
  ensureI18nSync();
  return hydrateI18n();
}

/** Applies the stored choice, once per process. */
export async function hydrateI18n(): Promise<typeof i18n> {
  if (hydrated) return i18n;
  ensureI18nSync();
  hydrated = true;
  try {
    const stored = await AsyncStorage.getItem(LOCALE_STORAGE_KEY);
    if (isSupportedLocale(stored) && stored !== i18n.language) await i18n.changeLanguage(stored);
  } catch {
    // The default language serves until the next start.
  }
  // Not before the choice is known: a phone lays out what it draws meanwhile by the setting.
  applyRtlForLocale(i18n.language);
  return i18n;
}

/** Switches every text at once; the layout turns at the next start, which the user is told. */
export async function setAppLocale(locale: AppLocale): Promise<void> {
  if (!isSupportedLocale(locale)) return;
  await ensureI18nSync().changeLanguage(locale);
  await AsyncStorage.setItem(LOCALE_STORAGE_KEY, locale).catch(() => {});
  if (!applyRtlForLocale(locale)) return;
  showDialog(
    translate('settings.language.restartTitle'),
    translate('settings.language.restartBody'),
    restartApp ? [{ text: translate('common.ok'), onPress: restartApp }] : undefined,
  );
}

/** Translates outside of screens, in the language of the moment. */
export const translate: Translate = (key: string, options: TextOptions = {}) =>
  ensureI18nSync().t(key, options);

translateDialogLabelsWith((label) => translate(`common.${label}`));
