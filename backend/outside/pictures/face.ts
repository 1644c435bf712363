import { circle, diceFor, line, path, rect, type Box } from './canvas.ts';
import { paletteFrom } from './palettes.ts';
import type { Person } from '../../demo/catalogue/types.ts';

export const FACE: Box = { width: 200, height: 300 };

const SKIN = ['#f6d3b8', '#eebd98', '#d99f76', '#b97a50', '#8c5636', '#633b25'];
/** For noses, lips and necks: a shade darker than the skin. */
const SHADOW = ['#e9b897', '#d99f76', '#bd8259', '#94593a', '#683d26', '#43261a'];
const HAIR = ['#1c1512', '#35231a', '#5b3a22', '#8a5a2c', '#c08a45', '#b8b2aa', '#6e2f1c'];

/** A portrait. The same person keeps skin and hair in every picture; clothes and wall change. */
export function drawFace(person: Person | undefined, id: number, number: number): string {
  const dice = diceFor('face', id);
  const skin = dice.roll(0, SKIN.length - 1);
  const isOld = Number(person?.birthday?.slice(0, 4) ?? 1980) < 1958;
  const hair = isOld
    ? '#c9c5bf'
    : HAIR[dice.roll(0, skin > 4 ? 0 : skin > 2 ? 1 : HAIR.length - 1)]!;
  const isWoman = person ? person.gender === 1 : dice.roll(0, 1) === 0;
  const style = dice.roll(0, 3);
  const beard = !isWoman && dice.roll(0, 2) === 0;
  const glasses = dice.roll(0, 4) === 0;
  const setting = diceFor('setting', id, number);
  const colors = paletteFrom(setting);
  const tone = SKIN[skin]!;
  const shadow = SHADOW[skin]!;
  return (
    rect(0, 0, 200, 300, colors.middle) +
    circle(100, 128, 92, setting.pick([colors.accent, colors.glow, colors.dark]), 'opacity=".55"') +
    (isWoman ? hairBehind(style, hair) : '') +
    path('M6 300c4-58 40-76 94-76s90 18 94 76z', colors.dark) +
    path('M80 178h40v46q-20 18-40 0z', shadow) +
    path('M72 226q28 30 56 0l10 6q-38 40-76 0z', colors.accent) +
    path('M58 118c0-42 18-60 42-60s42 18 42 60c0 38-20 72-42 72s-42-34-42-72z', tone) +
    circle(57, 128, 8, tone) +
    circle(143, 128, 8, tone) +
    (beard
      ? path('M59 132c4 44 22 62 41 62s37-18 41-62c-8 16-18 20-41 20s-33-4-41-20z', hair)
      : '') +
    features(hair, shadow, beard ? tone : shadow) +
    (glasses ? spectacles(colors.deep) : '') +
    (isWoman ? fringe(style, hair) : shortHair(style, hair))
  );
}

function features(hair: string, shadow: string, lips: string): string {
  return (
    line('M72 112q10-6 19 0M109 112q9-6 19 0', hair, 4, 'stroke-linecap="round"') +
    circle(82, 124, 3.6, '#221a18') +
    circle(118, 124, 3.6, '#221a18') +
    line('M100 126q-6 14 1 18', shadow, 2.6, 'stroke-linecap="round"') +
    line('M86 162q14 9 28 0', lips, 4, 'stroke-linecap="round"')
  );
}

function spectacles(color: string): string {
  return (
    circle(82, 125, 14, 'none', `stroke="${color}" stroke-width="2.6"`) +
    circle(118, 125, 14, 'none', `stroke="${color}" stroke-width="2.6"`) +
    line('M96 124h8', color, 2.6)
  );
}

function hairBehind(style: number, color: string): string {
  return [
    path('M46 120c0-50 24-74 54-74s54 24 54 74v98q-54 22-108 0z', color),
    path('M48 116c0-46 24-70 52-70s52 24 52 70v54q-52 16-104 0z', color),
    circle(100, 40, 24, color),
    path('M38 124c-6-52 26-82 62-82s68 30 62 82c8 20 4 48-10 62H48c-14-14-18-42-10-62z', color),
  ][style]!;
}

function fringe(style: number, color: string): string {
  return [
    path('M54 122c-2-48 18-70 46-70s48 22 46 70c-8-30-22-40-48-44-10 18-28 26-44 44z', color),
    path('M55 116c0-40 16-62 45-62s45 22 45 62c-16-14-74-14-90 0z', color),
    path('M56 112c0-38 16-58 44-58s44 20 44 58c-12-26-24-32-44-32s-32 6-44 32z', color),
    path(
      'M54 118c0-44 16-66 46-66s46 22 46 66c-10-12-14-28-16-34-20 8-48 8-60 0-2 10-8 24-16 34z',
      color,
    ),
  ][style]!;
}

function shortHair(style: number, color: string): string {
  return [
    path(
      'M55 116c-4-44 14-66 47-66 30 0 47 22 43 66-6-14-8-26-14-32-22 4-48 2-58-4-8 8-14 22-18 36z',
      color,
    ),
    path('M56 112c-4-40 14-58 44-58s48 18 44 58c-6-18-14-28-44-28s-38 10-44 28z', color),
    path(
      'M54 108c-8-34 10-62 40-62 36-4 58 22 52 62-6-10-10-20-16-26-26 8-56-4-62-6-4 8-10 20-14 32z',
      color,
    ),
    path('M57 110c0-14 2-24 8-32 4 8 2 20-2 34zm86 0c0-14-2-24-8-32-4 8-2 20 2 34z', color),
  ][style]!;
}
