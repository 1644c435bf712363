import { circle, figure, line, path, rect, repeat, round, type Box, type Dice } from './canvas.ts';
import type { Palette } from './palettes.ts';

/** Draws one motif over the whole box; the sky behind it is there already. */
export type Scene = (box: Box, colors: Palette, dice: Dice) => string;

/** A ridge from the left edge to the right, filled down to the bottom. */
function ridge({ width, height }: Box, top: number, swing: number, dice: Dice, color: string) {
  const steps = 4;
  const step = width / steps;
  const curve = repeat(steps, (index) => {
    const to = top + dice.roll(-swing, swing);
    return `S${round((index + 0.5) * step)} ${round(to)} ${round((index + 1) * step)} ${round(to)}`;
  });
  return path(`M0 ${round(top + dice.roll(-swing, swing))}${curve}V${height}H0z`, color);
}

export const hills: Scene = (box, colors, dice) => {
  const { width, height } = box;
  const sun = {
    x: width * (0.25 + dice.roll(0, 5) / 10),
    y: height * (0.24 + dice.roll(0, 2) / 10),
  };
  const radius = Math.min(width, height) * (0.14 + dice.roll(0, 10) / 100);
  const ground = height * 0.72;
  return (
    circle(sun.x, sun.y, radius * 1.5, colors.glow, 'opacity=".18"') +
    circle(sun.x, sun.y, radius, colors.glow) +
    ridge(box, height * 0.5, 16, dice, colors.middle) +
    ridge(box, height * 0.6, 14, dice, colors.accent) +
    figure(width * (0.3 + dice.roll(0, 4) / 10), ground + 4, height * 0.09, colors.deep) +
    ridge(box, ground, 5, dice, colors.dark) +
    ridge(box, height * 0.86, 8, dice, colors.deep)
  );
};

export const peaks: Scene = ({ width, height }, colors, dice) => {
  const mountain = (x: number, top: number, half: number, color: string, lit: string) => {
    const base = height * 0.82;
    const side = `M${round(x)} ${round(top)}L${round(x + half)} ${round(base)}`;
    return (
      path(`${side}H${round(x - half)}z`, color) +
      path(
        `${side}H${round(x + half * 0.15)}L${round(x - half * 0.12)} ${round(top + half * 0.55)}z`,
        lit,
      )
    );
  };
  const reach = Math.max(width, height) * 0.5;
  return (
    circle(
      width * dice.pick([0.24, 0.74]),
      height * 0.22,
      Math.min(width, height) * 0.1,
      colors.accent,
    ) +
    mountain(width * 0.12, height * 0.46, reach * 0.7, colors.middle, colors.glow) +
    mountain(width * 0.88, height * 0.42, reach * 0.8, colors.middle, colors.glow) +
    mountain(
      width * (0.4 + dice.roll(0, 2) / 10),
      height * 0.28,
      reach,
      colors.dark,
      colors.accent,
    ) +
    rect(0, height * 0.8, width, height * 0.2, colors.deep) +
    figure(width * 0.5, height * 0.81, height * 0.06, colors.deep)
  );
};

export const sea: Scene = ({ width, height }, colors, dice) => {
  const horizon = height * 0.58;
  const x = width * (0.35 + dice.roll(0, 3) / 10);
  const radius = Math.min(width, height) * 0.26;
  const boat = { x: width * dice.pick([0.2, 0.78]), y: horizon + 6, size: height * 0.08 };
  return (
    circle(x, horizon - radius * 0.25, radius, colors.accent) +
    rect(0, horizon, width, height - horizon, colors.dark) +
    repeat(9, (row) => {
      const half = radius * (1 - row * 0.09) * (0.7 + dice.roll(0, 4) / 10);
      return rect(
        x - half,
        horizon + 5 + row * row * 1.5 + row * 4,
        half * 2,
        2 + row * 0.4,
        colors.glow,
        `opacity="${round(0.95 - row * 0.09)}"`,
      );
    }) +
    path(
      `M${round(boat.x)} ${round(boat.y - boat.size)}v${round(boat.size * 0.8)}h${round(boat.size * 0.55)}z`,
      colors.paper,
    ) +
    path(
      `M${round(boat.x - boat.size * 0.5)} ${round(boat.y - boat.size * 0.15)}h${round(boat.size * 1.2)}l${round(-boat.size * 0.25)} ${round(boat.size * 0.25)}h${round(-boat.size * 0.7)}z`,
      colors.deep,
    )
  );
};

export const forest: Scene = ({ width, height }, colors, dice) => {
  const trunks = (count: number, color: string, thick: number) =>
    repeat(count, (index) => {
      const x = ((index + dice.roll(1, 9) / 10) * width) / count;
      const lean = dice.roll(-6, 6);
      const half = thick * (0.7 + dice.roll(0, 6) / 10);
      return path(
        `M${round(x - half)} ${height}L${round(x + lean - half * 0.6)} 0h${round(half * 1.2)}L${round(x + half)} ${height}z`,
        color,
      );
    });
  return (
    circle(width * 0.5, height * 0.36, Math.min(width, height) * 0.24, colors.glow) +
    trunks(9, colors.middle, 3) +
    rect(0, height * 0.45, width, height * 0.4, colors.glow, 'opacity=".14"') +
    trunks(6, colors.dark, 6) +
    figure(width * 0.5, height * 0.8, height * 0.13, colors.accent) +
    path(`M0 ${round(height * 0.8)}q${width / 2} -14 ${width} 0V${height}H0z`, colors.deep) +
    trunks(2, colors.deep, 11)
  );
};

export const road: Scene = ({ width, height }, colors, dice) => {
  const horizon = height * 0.5;
  const middle = width * (0.4 + dice.roll(0, 2) / 10);
  const spread = width * 0.42;
  const pole = (index: number) => {
    const near = (index + 1) / 5;
    const x = middle + spread * 0.5 * near + near * near * width * 0.4;
    const foot = horizon + near * near * (height - horizon) * 0.85;
    const tall = height * 0.42 * near;
    return line(
      `M${round(x)} ${round(foot)}v${round(-tall)}m${round(-tall * 0.14)} ${round(tall * 0.12)}h${round(tall * 0.28)}`,
      colors.deep,
      round(0.6 + near * 2),
    );
  };
  return (
    circle(middle, horizon, Math.min(width, height) * 0.28, colors.accent) +
    rect(0, horizon, width, height - horizon, colors.middle) +
    path(
      `M0 ${round(horizon)}h${width}l0 7Q${round(middle)} ${round(horizon + 1)} 0 ${round(horizon + 9)}z`,
      colors.dark,
    ) +
    path(
      `M${round(middle - 2)} ${round(horizon)}h4L${round(middle + spread)} ${height}H${round(middle - spread)}z`,
      colors.deep,
    ) +
    repeat(5, (index) => {
      const y = horizon + 6 + (index * index * (height - horizon)) / 22;
      const wide = 0.6 + index * 0.9;
      return rect(middle - wide / 2, y, wide, 3 + index * 4.5, colors.glow);
    }) +
    repeat(5, pole)
  );
};
