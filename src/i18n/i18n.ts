import { createInstance } from 'i18next';

import { deviceStorage } from '@/core/deviceStorage';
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

/**
 * In an English text, a Persian name or a mark in a name would turn the whole sentence around. A browser looks
 * into an isolate for the direction, hence the mark before it.
 */
function isolate(value: string): string {
  const turns = /[\u0590-\u08ff\u200f\u202a-\u202e]/.test(value);
  return turns ? `\u200e\u2068${value}\u2069` : value;
}

/** Initialises the runtime synchronously, in the default language until the stored one is read. */
export function ensureI18nSync(): typeof i18n {
  if (i18n.isInitialized) return i18n;
  void i18n.init({
    resources: { en: { translation: english }, fa: { translation: persian } },
    lng: getDefaultLocale(),
    fallbackLng: 'en',
    initAsync: false,
    nsSeparator: false,
    // Persian texts isolate their values themselves.
    interpolation: { escape: (value) => (i18n.language === 'en' ? isolate(value) : value) },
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
    const stored = await deviceStorage.getItem(LOCALE_STORAGE_KEY);
    if (isSupportedLocale(stored) && stored !== i18n.language) await i18n.changeLanguage(stored);
  } catch {
    // Falls back to the default language until the next launch.
  }
  // Only once the choice is known: Android applies the setting to views that it lays out meanwhile.
  applyRtlForLocale(i18n.language);
  return i18n;
}

/**
 * Switches all texts at once. The layout direction changes at the next launch, and the user is told
 * so.
 */
export async function setAppLocale(locale: AppLocale): Promise<void> {
  if (!isSupportedLocale(locale)) return;
  await ensureI18nSync().changeLanguage(locale);
  await deviceStorage.setItem(LOCALE_STORAGE_KEY, locale);
  if (!applyRtlForLocale(locale)) return;
  showDialog(
    translate('settings.language.restartTitle'),
    translate('settings.language.restartBody'),
    restartApp ? [{ text: translate('common.ok'), onPress: restartApp }] : undefined,
  );
}

/** Translates outside components, in the current language. */
export const translate: Translate = (key: string, options: TextOptions = {}) =>
  ensureI18nSync().t(key, options);

/** Translates into English, whatever the current language. */
export const translateToEnglish: Translate = (key: string, options: TextOptions = {}) =>
  ensureI18nSync().t(key, { ...options, lng: 'en', interpolation: { escape: isolate } });

translateDialogLabelsWith((label) => translate(`common.${label}`));
