import { isLayoutRightToLeft } from './layoutDirection';

const LATIN = /[A-Za-z]/;
const PERSIAN = /[آ-ی]/;
const FIRST_LETTER_OR_MARK = /[A-Za-zآ-ی\u200E\u200F]/;

const lettersOf = (script: RegExp, text: string) => text.split(script).length - 1;

/**
 * What has to precede a text in the app's language that begins with a foreign name. A paragraph runs in the
 * direction of its first letter, so a Persian comment that begins with a film's Latin name would be garbled, and
 * an English one with a Persian name. Other texts get none: in "By محمدرضا احمدی" most letters are foreign too.
 */
export function directionMark(text: string, rtl = isLayoutRightToLeft()): string {
  const [own, foreign, mark] = rtl ? [PERSIAN, LATIN, '\u200F'] : [LATIN, PERSIAN, '\u200E'];
  const first = FIRST_LETTER_OR_MARK.exec(text)?.[0] ?? '';
  return foreign.test(first) && lettersOf(own, text) > lettersOf(foreign, text) ? mark : '';
}
