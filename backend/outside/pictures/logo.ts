import { circle, diceFor, path, type Box } from './canvas.ts';
import { fit, fonts, letter, widthOf } from './lettering.ts';

/** Small symbols beside or above the word, on a square of 24. */
const SIGNS = [
  (color: string) => path('M12 2l10 20H2z', color),
  (color: string) => path('M2 12a10 10 0 0 1 20 0zm0 3h20v3H2z', color),
  (color: string) => path('M3 3h8v18H3zm10 0h8v8h-8zm0 10h8v8h-8z', color),
  (color: string) => circle(12, 12, 7, 'none', `stroke="${color}" stroke-width="5"`),
  (color: string) => path('M2 20C4 8 12 2 22 2c0 10-8 18-20 18z', color),
];

/** A title's logo: one colour on a transparent background, so that it can be tinted. */
export function titleLogo(name: string, id: number): { box: Box; svg: string } {
  const font = diceFor('words', id).pick(fonts);
  const block = fit(name, font, 380, 140, 64);
  const height = Math.ceil(block.lines.length * block.size * 1.06 + block.size * 0.3);
  const place = { x: 200, y: height - block.size * 0.3, anchor: 'middle' as const, color: '#fff' };
  return { box: { width: 400, height }, svg: letter(block, font, place) };
}

/** A network's or a studio's: a sign and the name in one line. */
export function companyLogo(name: string, id: number): { box: Box; svg: string } {
  const dice = diceFor('logo', id);
  const color = dice.pick(['#7f9cf5', '#4fb3bf', '#e08e5f', '#c98bd9', '#8fae5d']);
  const font = fonts[0]!;
  const block = fit(name, font, 300, 30, 25);
  const svg =
    `<g transform="translate(1 2)">${SIGNS[id % SIGNS.length]!(color)}</g>` +
    letter(block, font, { x: 32, y: 23, anchor: 'start', color });
  const width = 36 + widthOf(block.lines[0]!, font) * block.size * 0.9;
  return { box: { width: Math.ceil(width), height: 28 }, svg };
}

/** A streaming service's: a square with its first letters, in its own colour. */
export function serviceLogo(name: string, color: string): { box: Box; svg: string } {
  const font = fonts[0]!;
  const text = name.replace(/ (Video|TV)/, '').replace('Crunchyroll', 'CR');
  const block = fit(text, font, 88, 50, 58);
  const y = 50 + block.size * 0.36;
  return {
    box: { width: 100, height: 100 },
    svg: letter(block, font, { x: 50, y, anchor: 'middle', color }),
  };
}
