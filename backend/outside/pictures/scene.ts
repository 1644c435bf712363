/*
 * Paints a wordless picture by laying one motif over a sky. The seed parts make the dice, which
 * choose the palette, then the motif, then the sky, and are finally handed to the motif for its
 * own details. That order is part of the result: moving a throw can change existing pictures. The
 * palette is returned with the markup so that lettering can match it.
 */
import { diceFor, gradient, rect, type Box } from './canvas.ts';
import { forest, hills, peaks, road, sea, type Scene } from './landscapes.ts';
import { paletteFrom, type Palette } from './palettes.ts';
import { leaves, planet, rays, record, scales, tiles } from './patterns.ts';
import { city, doorway, facade, rain } from './places.ts';
import { balloons, bridge, lighthouse, stairs } from './sights.ts';
import type { GenreKey } from '../../demo/catalogue/genres.ts';

/** The motifs that suit a title, by its genres. */
const MOTIFS: Partial<Record<GenreKey, Scene[]>> = {
  action: [rays, peaks, city, bridge],
  adventure: [peaks, sea, rays, balloons, lighthouse],
  animation: [scales, tiles, planet, balloons],
  comedy: [tiles, facade, rain, balloons, leaves, hills],
  crime: [city, doorway, facade, stairs, bridge],
  documentary: [hills, sea, leaves, peaks, bridge],
  drama: [hills, sea, rain, facade, road, leaves, bridge, lighthouse, stairs],
  family: [leaves, hills, tiles, balloons],
  fantasy: [planet, forest, scales, lighthouse],
  history: [rays, sea, doorway, bridge],
  horror: [forest, doorway, stairs],
  music: [record],
  mystery: [doorway, forest, city, lighthouse, stairs],
  reality: [tiles, facade, balloons],
  romance: [rain, leaves, sea, hills, balloons],
  scifi: [planet, planet, rays, city],
  thriller: [doorway, city, road, forest, stairs],
  war: [rays, peaks, road],
  western: [rays, road, peaks],
};
/**
 * Serves genres that have no entry of their own, and pictures with no known title.
 */
const ALL = [hills, sea, leaves, tiles, planet, city, rain, scales, peaks, balloons, lighthouse];

type Painted = { svg: string; colors: Palette };

/** The picture without text: a sky and one motif, determined by the seed alone. */
export function paint(box: Box, genres: GenreKey[], ...seed: (string | number)[]): Painted {
  const dice = diceFor(...seed);
  const colors = paletteFrom(dice);
  // Lists of several genres are joined without removing repeats, so a motif that suits two of them
  // gets two chances: drama with romance holds rain twice. The genres must not be empty, or there
  // is nothing to pick from.
  const scene = dice.pick(genres.flatMap((genre) => MOTIFS[genre] ?? ALL));
  return { svg: sky(box, colors, dice.roll(0, 2)) + scene(box, colors, dice), colors };
}

export function paintAnything(box: Box, seed: string): Painted {
  const dice = diceFor(seed);
  const colors = paletteFrom(dice);
  // No throw is spent on the sky here: it is fixed at kind 1, which runs from deep to middle.
  return { svg: sky(box, colors, 1) + dice.pick(ALL)(box, colors, dice), colors };
}

function sky(
  { width, height }: Box,
  { deep, dark, middle, accent }: Palette,
  kind: number,
): string {
  // Kind is an index into these three pairs, so it must be 0, 1 or 2. The lower colour is reached
  // at 0.8 and stays flat below that.
  const [top, bottom] = [
    [dark, middle],
    [deep, middle],
    [middle, accent],
  ][kind]!;
  return `<defs>${gradient('sky', [0, top!], [0.8, bottom!])}</defs>${rect(0, 0, width, height, 'url(#sky)')}`;
}
