import { Children, createContext, type Ref, useContext } from 'react';
import {
  Text as NativeText,
  StyleSheet,
  type TextProps as NativeProps,
  type TextStyle,
} from 'react-native';

import { useI18nLayout } from '@/i18n/useI18nLayout';
import { liveProps } from '@/platform/accessibilityProps';
import { directionMark } from '@/platform/directionMark';
import { LEFT_TO_RIGHT_MARK } from '@/platform/layoutDirection';
import { textBesideElement } from '@/platform/textBesideElement';

import { type Color, resolveColor, typography } from './theme/theme';
import { useTheme } from './theme/ThemeProvider';

export type TextProps = NativeProps & {
  ref?: Ref<NativeText>;
  /** "body" by default. */
  variant?: keyof typeof typography;
  /** "ink" by default. */
  color?: Color;
  size?: number;
  weight?: TextStyle['fontWeight'];
  /** At the start of the app's language by default, whatever the script of the text. */
  align?: 'start' | 'center' | 'end';
  /** Makes it a heading: 1 for a screen's title, 2 for a section or a sheet. */
  heading?: 1 | 2 | 3;
  /**
   * Latin in every language, such as a code: reads left to right and keeps its letter spacing. A text
   * of figures alone, such as "8 / 10", is so by default.
   */
  latin?: boolean;
};

const FIGURES = /^[\d\s.,:/%+–-]+$/;
/** The number of a list item: its point stands between it and the item. */
const ITEM_NUMBER = /^\d+\.$/;

/** These reverse all letters up to the end of the paragraph, so one in a name garbles the sentence around it. */
const DIRECTION_OVERRIDES = /[\u202D\u202E]/g;
const LINE_BREAK = /\r\n|[\n\v\f\r\u0085\u2028\u2029]/;
const MAX_LINES = 50;

/**
 * Members' texts must not disturb what is around them. Thousands of line breaks would push it out of reach, so
 * after the 50th line they become spaces.
 */
function sanitize(original: string): string {
  const text = original.replace(DIRECTION_OVERRIDES, '');
  if (text.length < MAX_LINES) return text;
  const lines = text.split(LINE_BREAK);
  if (lines.length <= MAX_LINES) return text;
  return [...lines.slice(0, MAX_LINES - 1), lines.slice(MAX_LINES - 1).join(' ')].join('\n');
}

const IsNested = createContext(false);

/** All text of the app. Inside another `Text` it inherits whatever it doesn't set. */
export function Text(props: TextProps) {
  const { variant, color, size, weight, align, heading, latin, style, children, ...others } = props;
  const { colors } = useTheme();
  const { rtl, textAlign: start } = useI18nLayout();
  const isNested = useContext(IsNested);
  const parts = Children.toArray(children);
  const text = parts.join('');
  const isItemNumber = ITEM_NUMBER.test(text);
  const isLatin = latin ?? (FIGURES.test(text) && !isItemNumber);

  const own: TextStyle = {};
  if (color || !isNested) own.color = resolveColor(colors, color ?? 'ink');
  if (size) own.fontSize = size;
  if (weight) own.fontWeight = weight;
  if (!isNested) {
    const end = start === 'left' ? 'right' : 'left';
    own.textAlign = align === 'center' ? 'center' : align === 'end' ? end : start;
  }

  let mark = '';
  if (isItemNumber && rtl) mark = '\u200F';
  // What can be selected is copied as it is shown, so it stays as it is.
  else if (others.selectable) mark = '';
  else if (isLatin) mark = LEFT_TO_RIGHT_MARK;
  else if (!isNested) mark = directionMark(text, rtl);
  const show = (part: string) => (others.selectable ? part : sanitize(part));
  const hasElements = parts.some((part) => typeof part === 'object');

  return (
    <NativeText
      {...(heading && { accessibilityRole: 'header', 'aria-level': heading })}
      {...liveProps(others)}
      {...others}
      style={[
        (variant || !isNested) && variants[variant ?? 'body'],
        own,
        style,
        isLatin ? styles.latin : rtl && !isNested && styles.joined,
      ]}
    >
      {hasElements ? (
        <IsNested value>
          {(mark ? [mark, ...parts] : parts).map((part, index) =>
            typeof part === 'object' ? part : textBesideElement(show(String(part)), index),
          )}
        </IsNested>
      ) : (
        mark + show(text)
      )}
    </NativeText>
  );
}

const variants = StyleSheet.create({ ...typography });

const styles = StyleSheet.create({
  latin: { writingDirection: 'ltr' },
  // Spacing tears joined Persian letters apart.
  joined: { letterSpacing: 0 },
});
