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
 * Styles that show a language the right way round in a run that may have started the other way. The
 * run itself mirrors rows and ends, and on the phone alignment too, so only a difference is reversed.
 */
export function i18nLayout(
  locale: string,
  run: { rightToLeft: boolean; mirrorsTextAlign: boolean },
): I18nLayout {
  const rtl = isRtlLocale(locale);
  const turned = rtl !== run.rightToLeft;
  const alignRight = run.mirrorsTextAlign ? turned : rtl;
  return {
    rtl,
    textAlign: alignRight ? 'right' : 'left',
    fieldAlign: rtl ? 'right' : 'left',
    textAlignCenter: 'center',
    alignEnd: turned ? 'flex-start' : 'flex-end',
    row: { flexDirection: turned ? 'row-reverse' : 'row' },
    writingDirection: rtl ? 'rtl' : 'ltr',
  };
}

const run = { rightToLeft: isLayoutRightToLeft(), mirrorsTextAlign: MIRRORS_TEXT_ALIGN };
const layouts = { en: i18nLayout('en', run), fa: i18nLayout('fa', run) };

/** The layout of the current language: the same objects until the language changes. */
export function useI18nLayout(): I18nLayout {
  return layouts[useTranslation().language];
}
