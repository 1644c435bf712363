/*
 * Holds a fixed set of six-colour schemes and lets the caller's dice choose one. The schemes are
 * written as short rows of hex digits and turned into named shades once, when the module loads.
 */
import type { Dice } from './canvas.ts';

/** From the darkest to the lightest, with one colour that stands out. */
export type Palette = {
  deep: string;
  dark: string;
  middle: string;
  accent: string;
  glow: string;
  paper: string;
};

/**
 * Position decides the role: in the first row 1b1533 becomes deep and fff1dc becomes paper. The
 * non-null marks silence the compiler only, so a row must hold six colours parted by single
 * spaces.
 */
const palette = (colors: string): Palette => {
  const [deep, dark, middle, accent, glow, paper] = colors.split(' ').map((color) => `#${color}`);
  return { deep: deep!, dark: dark!, middle: middle!, accent: accent!, glow: glow!, paper: paper! };
};

const palettes = [
  '1b1533 3b2256 8c3f6d f06a5d ffc36b fff1dc',
  '06222b 0e4450 1f7a7a f2a541 ffe1a0 f6fbf4',
  '10241c 1f4a36 4f8a5b e8b04a f8e6a8 fbf7e8',
  '1a0c10 4a0f1c 9c1f2c f0553f ffb38a fff0e6',
  '0c1b33 1d3f6e 4b83b8 ff8a66 d6ebf2 ffffff',
  '2a1a0a 6b3d12 b8701c f2b632 ffe7a3 fffaf0',
  '120b2e 2d1b69 6a2fb5 f05fc4 8ff0e2 f4efff',
  '14213d 2f4468 7d8794 e0a458 fce9c8 fffdf6',
  '0f2b26 1f5249 5a8f7b ef8a8a ffd9cf fff6f1',
  '2b1410 6e2f22 b9573a f0a36c fbe0bf fff7ec',
  '171a21 36404f 6f7f92 e6c229 f3ead0 fbfaf5',
  '1d1029 50235c a3477f ff9b71 ffdf9e fff5e6',
  '04263a 0b4f6c 2c8fab f5cb5c cdeef0 f7fdfd',
  '231942 4b3f8f 8a7fc4 f7a399 f6e2c0 fdf8f2',
  '162417 3d5a2a 86a03e f2703f f6e7a1 fcfbee',
  '21110f 57242b a23e48 6fc2b0 f5dfc5 fff9f2',
].map(palette);

export function paletteFrom(dice: Dice): Palette {
  return dice.pick(palettes);
}
