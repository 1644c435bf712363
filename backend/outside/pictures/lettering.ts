import { round } from './canvas.ts';
import { escapeHtml } from '../../server/pages.ts';

export type Font = { family: string; weight: number; wide: number; isUpper: boolean };

/** Common on phones and desktops; `wide` is how much room a letter takes beside a plain one. */
export const fonts: Font[] = [
  {
    family: 'Futura,Avenir Next,Montserrat,Roboto,Arial,sans-serif',
    weight: 800,
    wide: 1.1,
    isUpper: true,
  },
  {
    family: 'Didot,Playfair Display,Georgia,Noto Serif,serif',
    weight: 700,
    wide: 1,
    isUpper: false,
  },
  { family: 'Helvetica Neue,Roboto,Arial,sans-serif', weight: 700, wide: 1, isUpper: false },
  { family: 'Baskerville,Georgia,Noto Serif,serif', weight: 400, wide: 1.02, isUpper: true },
];
export const persianFont: Font = {
  family: 'Vazirmatn,Noto Naskh Arabic,Tahoma,Arial,sans-serif',
  weight: 800,
  wide: 1.2,
  isUpper: false,
};

export function isPersian(text: string): boolean {
  return /[\u0600-\u06ff]/.test(text);
}

/** The width of a text at font size 1. */
export function widthOf(text: string, font: Font): number {
  let width = 0;
  for (const letter of text) {
    if (/[iljftrI1.,:;'’!\s]/.test(letter)) width += 0.34;
    else if (/[mwMW&]/.test(letter)) width += 0.9;
    else width += /[A-Z0-9]/.test(letter) ? 0.7 : 0.55;
  }
  return width * font.wide;
}

/** Breaks the words into this many lines, keeping the longest as short as possible. */
function breakInto(words: string[], count: number, font: Font): string[] {
  if (count <= 1 || words.length <= 1) return [words.join(' ')];
  let best: string[] = [words.join(' ')];
  let shortest = Infinity;
  for (let cut = 1; cut <= words.length - count + 1; cut++) {
    const lines = [words.slice(0, cut).join(' '), ...breakInto(words.slice(cut), count - 1, font)];
    const longest = Math.max(...lines.map((text) => widthOf(text, font)));
    if (longest < shortest) [shortest, best] = [longest, lines];
  }
  return best;
}

type Block = { lines: string[]; size: number };

/** The largest layout of a title that fits the space. */
export function fit(title: string, font: Font, width: number, height: number, most: number): Block {
  const words = (font.isUpper ? title.toUpperCase() : title).split(' ');
  let best: Block = { lines: [title], size: 0 };
  for (let count = 1; count <= Math.min(5, words.length); count++) {
    const lines = breakInto(words, count, font);
    const longest = Math.max(...lines.map((text) => widthOf(text, font)));
    const size = Math.min(most, width / longest, height / (count * 1.08));
    // An extra line must give a clearly larger size.
    if (size > best.size * 1.08) best = { lines, size };
  }
  return best;
}

type Place = { x: number; y: number; anchor: 'start' | 'middle' | 'end'; color: string };

/** The lines one below the other; y is the foot of the last. */
export function letter({ lines, size }: Block, font: Font, place: Place): string {
  const step = size * 1.06;
  const spans = lines
    .map((text, index) => {
      const y = round(place.y - (lines.length - 1 - index) * step);
      return `<tspan x="${round(place.x)}" y="${y}">${escapeHtml(text)}</tspan>`;
    })
    .join('');
  return (
    `<text font-family="${font.family}" font-weight="${font.weight}" font-size="${round(size)}" ` +
    `text-anchor="${place.anchor}" fill="${place.color}">${spans}</text>`
  );
}
