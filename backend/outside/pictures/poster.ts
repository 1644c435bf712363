/*
 * Sets a title's name and a small credit line over a painted motif. drawPoster paints the picture,
 * decides whether that poster number carries words, and passes them to setWords with the colours
 * of the same picture. setWords also serves callers with words of their own. Chance for the
 * lettering comes from dice apart from those of the painting, so neither disturbs the other's
 * throws.
 */
import { diceFor, gradient, rect, type Box, type Dice } from './canvas.ts';
import { fit, fonts, isPersian, letter, persianFont, type Font } from './lettering.ts';
import type { Palette } from './palettes.ts';
import { paint } from './scene.ts';
import type { AnyTitle } from '../../demo/catalogue/lists.ts';
import { escapeHtml } from '../../server/pages.ts';

export const POSTER: Box = { width: 200, height: 300 };
const MARGIN = 15;

/** A poster's text: the name, and a small credit line. */
type Words = { name: string; maker: string };

function posterWords(title: AnyTitle, number: number): Words | null {
  // The fourth and the fifth poster are without words, as the catalogue's languages say; so are those
  // of the seasons, on which the app sets figures.
  if (number === 4 || number === 5 || number > 20) return null;
  const director = title.crew.find((member) => member.job === 'Director')?.person.name;
  const maker =
    title.mediaType === 'movie'
      ? `A film by ${director}`
      : title.networks.map((n) => n.name).join();
  // Only the second poster uses the Persian name, and it falls back to the ordinary one when that
  // is missing.
  return { name: (number === 2 && title.nameFa) || title.name, maker };
}

/** A title's poster: its motif, and the name set in one of a few ways. */
export function drawPoster(title: AnyTitle, number: number): string {
  // A second poster with a Persian name takes the seed of the first, so both show the same motif
  // and colours and differ in their words. Without such a name it keeps its own seed and becomes a
  // different picture.
  const seed = ['poster', title.mediaType, title.id, number === 2 && title.nameFa ? 1 : number];
  const { svg, colors } = paint(POSTER, title.genres, ...seed);
  const words = posterWords(title, number);
  return words ? svg + setWords(words, colors, diceFor('words', ...seed)) : svg;
}

export function setWords(words: Words, colors: Palette, dice: Dice): string {
  const persian = isPersian(words.name);
  const font = persian ? persianFont : dice.pick(fonts);
  const isBelow = dice.roll(0, 3) > 0;
  const isCentred = dice.roll(0, 1) === 0;
  const { width, height } = POSTER;
  const block = fit(words.name, font, width - MARGIN * 2, 96, 42);
  // Text at the top hangs from 22, so its foot depends on the number of lines: two lines at size
  // 30 give 22 + 30 * 1.8 = 76, with the credit at 91. At the bottom both are fixed, at 270 and
  // 286.
  const foot = isBelow ? height - 30 : 22 + block.size * (0.74 + 1.06 * (block.lines.length - 1));
  const side = persian ? 'end' : 'start';
  const place = {
    x: isCentred ? width / 2 : persian ? width - MARGIN : MARGIN,
    y: foot,
    anchor: isCentred ? ('middle' as const) : (side as 'start' | 'end'),
    color: colors.paper,
  };
  const small = { ...place, y: isBelow ? height - 14 : foot + 15, color: colors.glow };
  return (
    shade(isBelow, colors.deep) + letter(block, font, place) + smallLine(words.maker, font, small)
  );
}

/** Darkens the side behind the text. */
function shade(isBelow: boolean, color: string): string {
  // The clear end of either gradient faces the middle of the poster, so the dark band has no hard
  // edge. It covers 54 percent of the height, from 138 down or from 0 to 162.
  const stops: [number, string, number][] = isBelow
    ? [
        [0, color, 0],
        [0.55, color, 0.78],
        [1, color, 0.96],
      ]
    : [
        [0, color, 0.94],
        [0.5, color, 0.7],
        [1, color, 0],
      ];
  const { width, height } = POSTER;
  return (
    `<defs>${gradient('shade', ...stops)}</defs>` +
    rect(0, isBelow ? height * 0.46 : 0, width, height * 0.54, 'url(#shade)')
  );
}

function smallLine(
  text: string,
  font: Font,
  place: { x: number; y: number; anchor: string; color: string },
) {
  // Capitals are made before escaping; the other way round, the letters of the escaped entities
  // would be changed too.
  return (
    `<text x="${place.x}" y="${Math.round(place.y)}" text-anchor="${place.anchor}" fill="${place.color}" ` +
    `font-family="${font.family}" font-size="6.4" letter-spacing="1.3">${escapeHtml(text.toUpperCase())}</text>`
  );
}
