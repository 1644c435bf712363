import type { TextStyle, ViewStyle } from 'react-native';

import { isLayoutRightToLeft, MIRRORS_TEXT_ALIGN } from '@/platform/layoutDirection';

import { isRtlLocale } from './locales';
import { useTranslation } from './useTranslation';

export type I18nLayout = {
  rtl: boolean;
  textAlign: 'left' | 'right';
  /** The same for text fields, whose alignment no platform mirrors. */
  fieldAlign: 'left' | 'right';
  textAlignCenter: 'center';
  alignEnd: 'flex-start' | 'flex-end';
  row: Pick<ViewStyle, 'flexDirection'>;
  writingDirection: NonNullable<TextStyle['writingDirection']>;
};

/**
 * Styles for a language whose direction may differ from the one the app launched with. The platform
 * already mirrors rows, ends and (on the phone) text alignment, so only a mismatch is reversed.
 */
export function i18nLayout(
  locale: string,
  run: { rightToLeft: boolean; mirrorsTextAlign: boolean },
): I18nLayout {
  const rtl = isRtlLocale(locale);
  const isReversed = rtl !== run.rightToLeft;
  const alignRight = run.mirrorsTextAlign ? isReversed : rtl;
  return {
    rtl,
    textAlign: alignRight ? 'right' : 'left',
    fieldAlign: rtl ? 'right' : 'left',
    textAlignCenter: 'center',
    alignEnd: isReversed ? 'flex-start' : 'flex-end',
    row: { flexDirection: isReversed ? 'row-reverse' : 'row' },
    writingDirection: rtl ? 'rtl' : 'ltr',
  };
}

const run = { rightToLeft: isLayoutRightToLeft(), mirrorsTextAlign: MIRRORS_TEXT_ALIGN };
const layouts = { en: i18nLayout('en', run), fa: i18nLayout('fa', run) };

/** The layout of the current language: the same objects until the language changes. */
export function useI18nLayout(): I18nLayout {
  return layouts[useTranslation().language];
}
