/*
 * Draws scenes built around one landmark or a group of balloons, as SVG fragments in box units.
 * Small helpers inside each scene make a repeated part, and the return statement stacks the parts
 * from the background to the front. The dice move or mirror the main subject, while its
 * proportions follow from the box. Some parts depend on earlier ones being in the same path or
 * group, as with the cut-out arches and the clipped stripes.
 */
import { circle, figure, line, path, rect, repeat, round } from './canvas.ts';
import type { Scene } from './landscapes.ts';

export const balloons: Scene = ({ width, height }, colors, dice) => {
  const size = Math.min(width, height);
  // Shades holds the envelope's colour first and then that of the panel down its middle. The
  // basket starts at 1.55 radii and the ropes end at 1.6, so it has to be drawn after them to
  // cover their ends.
  const balloon = (x: number, y: number, radius: number, shades: string[]) =>
    circle(x, y, radius, shades[0]!) +
    path(
      `M${round(x)} ${round(y - radius)}q${round(-radius * 0.9)} ${round(radius)} 0 ${round(radius * 2)}q${round(radius * 0.9)} ${round(-radius)} 0 ${round(-radius * 2)}`,
      shades[1]!,
    ) +
    line(
      `M${round(x - radius * 0.7)} ${round(y + radius * 0.7)}L${round(x - radius * 0.2)} ${round(y + radius * 1.6)}m${round(radius * 0.4)} 0L${round(x + radius * 0.7)} ${round(y + radius * 0.7)}`,
      colors.deep,
      0.8,
    ) +
    rect(x - radius * 0.24, y + radius * 1.55, radius * 0.48, radius * 0.34, colors.deep);
  // The largest balloon is painted last and so passes in front of the small ones. The land
  // follows, to cover whatever hangs below its edge.
  return (
    balloon(width * 0.78, height * 0.16, size * 0.07, [colors.glow, colors.accent]) +
    balloon(width * 0.2, height * 0.48, size * 0.09, [colors.middle, colors.paper]) +
    balloon(width * (0.4 + dice.roll(0, 2) / 10), height * 0.3, size * 0.2, [
      colors.accent,
      colors.glow,
    ]) +
    path(
      `M0 ${round(height * 0.8)}q${round(width * 0.3)} -24 ${round(width * 0.55)} 0t${round(width * 0.45)} -8V${height}H0z`,
      colors.dark,
    ) +
    path(`M0 ${round(height * 0.9)}q${width / 2} -20 ${width} 6V${height}H0z`, colors.deep)
  );
};

export const bridge: Scene = ({ width, height }, colors, dice) => {
  const deck = height * 0.54;
  const span = Math.min(width, height) * 0.36;
  // The extra arch makes up for the shift to the left, which can be about a whole span. At 400 by
  // 225 a span is 81, so 6 arches shifted by 81 still reach 405.
  const count = Math.ceil(width / span) + 1;
  const shift = -dice.roll(0, Math.round(span));
  const train = width * (0.1 + dice.roll(0, 2) / 10);
  const car = span * 0.62;
  const arch = (index: number) => {
    const x = shift + index * span;
    // The opening runs from 0.14 to 0.86 of the span, which leaves piers 0.28 wide between
    // neighbours. Its crown stays a tenth of a span below the deck.
    return `M${round(x + span * 0.14)} ${height}V${round(deck + span * 0.5)}a${round(span * 0.36)} ${round(span * 0.4)} 0 0 1 ${round(span * 0.72)} 0V${height}z`;
  };
  // The arches share one path with the bridge's body, and the even-odd rule turns them into holes
  // through which hills and sky show. As separate paths they would be filled instead.
  return (
    circle(width * dice.pick([0.3, 0.7]), height * 0.26, span * 0.42, colors.glow) +
    path(
      `M0 ${round(height * 0.62)}l${round(width * 0.3)} ${round(-height * 0.16)}l${round(width * 0.3)} ${round(height * 0.12)}l${round(width * 0.4)} ${round(-height * 0.14)}V${height}H0z`,
      colors.middle,
    ) +
    path(
      `M0 ${round(deck)}h${width}V${height}H0z${repeat(count, arch)}`,
      colors.dark,
      'fill-rule="evenodd"',
    ) +
    rect(0, deck - 3, width, 5, colors.deep) +
    repeat(3, (index) => {
      // Cars follow each other with a gap of 3. They end at deck - 4, one unit above the beam that
      // starts at deck - 3.
      const x = train + index * (car + 3);
      const panes = repeat(3, (pane) =>
        rect(x + car * (0.12 + pane * 0.28), deck - 14, car * 0.18, 5, colors.glow),
      );
      return rect(x, deck - 18, car, 14, colors.accent, 'rx="2.5"') + panes;
    }) +
    rect(0, height * 0.88, width, height * 0.12, colors.deep)
  );
};

export const stairs: Scene = ({ width, height }, colors, dice) => {
  const steps = 9;
  const isRising = dice.roll(0, 1) === 0;
  const wide = width / steps;
  const tall = (height * 0.58) / steps;
  // Goes right, then up, nine times, climbing 58 percent of the height. The string stays open, so
  // it can be closed for the dark fill and used again as the bright edge, which then runs along
  // the steps only.
  const stair = repeat(
    steps,
    (index) =>
      `${index ? `h${round(wide)}` : `M0 ${round(height * 0.88)}h${round(wide)}`}v${round(-tall)}`,
  );
  // The stairs are laid out rising to the right only. For the other direction the matrix maps x to
  // width - x, turning window, light and figure along with them.
  const mirrored = isRising ? '' : ` transform="matrix(-1 0 0 1 ${width} 0)"`;
  // Index of the tread on which the figure stands, counted from 0. Half a step is added to centre
  // it: at width 400, tread 4 puts it at 4.5 * 44.4, about 200.
  const at = dice.roll(4, 6);
  return (
    `<g${mirrored}>` +
    rect(width * 0.66, height * 0.08, width * 0.22, height * 0.24, colors.glow, 'rx="3"') +
    path(
      `M${round(width * 0.66)} ${round(height * 0.32)}h${round(width * 0.22)}L${round(width * 0.5)} ${height}H0V${round(height * 0.9)}z`,
      colors.glow,
      'opacity=".2"',
    ) +
    path(`${stair}H${width}V${height}H0z`, colors.dark) +
    line(stair, colors.accent, 2.4) +
    figure(wide * (at + 0.5), height * 0.88 - tall * at, height * 0.17, colors.deep) +
    '</g>'
  );
};

export const lighthouse: Scene = ({ width, height }, colors, dice) => {
  const x = width * dice.pick([0.28, 0.7]);
  const half = Math.min(width, height) * 0.06;
  const top = height * 0.26;
  const foot = height * 0.74;
  // Reaches a full box width to the given side, so the beam leaves the picture wherever the tower
  // stands.
  const beam = (side: number) =>
    path(
      `M${round(x)} ${round(top)}L${round(x + side * width)} ${round(top - height * 0.14)}v${round(height * 0.24)}z`,
      colors.glow,
      'opacity=".45"',
    );
  const band = (index: number) => {
    // Splits the tower into sevenths and colours the second, fourth and sixth, moved down by 9.
    // The bands are wider than the tower, and the clip path trims them to its slanting sides.
    const from = top + 9 + ((foot - top) * (index * 2 + 1)) / 7;
    return rect(x - half * 1.3, from, half * 2.6, (foot - top) / 7, colors.accent);
  };
  const tower = `M${round(x - half * 0.7)} ${round(top + 8)}h${round(half * 1.4)}L${round(x + half * 1.3)} ${round(foot)}h${round(-half * 2.6)}z`;
  return (
    beam(1) +
    beam(-1) +
    `<clipPath id="tower"><path d="${tower}"/></clipPath>` +
    path(tower, colors.paper) +
    `<g clip-path="url(#tower)">${repeat(3, band)}</g>` +
    rect(x - half * 0.9, top + 5, half * 1.8, 4, colors.deep) +
    rect(x - half * 0.5, top - 6, half, 11, colors.glow) +
    path(
      `M${round(x - half * 0.8)} ${round(top - 5)}h${round(half * 1.6)}l${round(-half * 0.8)} ${round(-half)}z`,
      colors.deep,
    ) +
    path(
      `M${round(x - width * 0.3)} ${round(height * 0.8)}q${round(width * 0.3)} ${round(-height * 0.14)} ${round(width * 0.62)} 0z`,
      colors.deep,
    ) +
    repeat(4, (row) => {
      const y = height * (0.77 + row * 0.06);
      // One wave is 36 wide, and odd rows start 18 to the left so that crests alternate. The spare
      // wave covers that shift: at width 400, 13 waves reach 468, or 450 when shifted. Each row
      // fills down to the bottom edge and hides part of the one above.
      const wave = repeat(Math.ceil(width / 36) + 1, () => 'q9 -6 18 0t18 0');
      return path(
        `M${-18 * (row % 2)} ${round(y)}${wave}V${height}H0z`,
        [colors.middle, colors.dark][row % 2]!,
      );
    })
  );
};
