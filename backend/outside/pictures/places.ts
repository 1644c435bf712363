/*
 * Draws scenes of buildings and streets, some with a figure in them, as SVG fragments laid from
 * back to front. Each takes the box, palette and dice and returns bare markup. Most lengths follow
 * the box, while windows, storeys and rain strokes keep fixed sizes in its units. The order of the
 * joined strings matters, since nearer shapes hide the lower parts of farther ones.
 */
import { circle, figure, line, path, rect, repeat, round } from './canvas.ts';
import type { Scene } from './landscapes.ts';

export const city: Scene = ({ width, height }, colors, dice) => {
  const row = (count: number, top: number, color: string, isLit: boolean) => {
    const wide = width / count;
    return repeat(count, (index) => {
      const x = index * wide;
      const y = height * top + dice.roll(0, Math.round(height * 0.2));
      // Lit rows throw for nine windows, which may land on the same spot and so leave fewer to
      // see. An unlit row repeats zero times and uses no throws for windows.
      const windows = repeat(isLit ? 9 : 0, () => {
        // The three columns start at 0.18, 0.43 and 0.68 of the building's width. With a window
        // 0.14 wide the last ends at 0.82, so both walls keep a margin.
        const column = dice.roll(0, 2);
        const floor = dice.roll(0, 9);
        return rect(
          x + wide * (0.18 + column * 0.25),
          y + 7 + floor * 10,
          wide * 0.14,
          5,
          dice.pick([colors.glow, colors.accent]),
        );
      });
      // Half a unit of overlap on either side closes the seam between neighbours. The wall comes
      // before its windows, or it would cover them.
      return rect(x - 0.5, y, wide + 1, height - y, color) + windows;
    });
  };
  const moon = { x: width * dice.pick([0.28, 0.5, 0.7]), y: height * 0.2 };
  // Farther rows have more and narrower buildings that start higher up. Walls run down to the
  // bottom edge, so a nearer row simply covers the feet of the one behind.
  return (
    circle(moon.x, moon.y, Math.min(width, height) * 0.13, colors.glow) +
    row(7, 0.3, colors.middle, false) +
    row(5, 0.44, colors.dark, true) +
    row(4, 0.66, colors.deep, true)
  );
};

export const doorway: Scene = ({ width, height }, colors, dice) => {
  const wide = Math.min(width, height) * 0.3;
  const x = width * (0.38 + dice.roll(0, 2) / 10);
  const top = height * 0.2;
  const floor = height * 0.62;
  // The light on the floor widens from one door width to 2.7 at the bottom edge. It is laid before
  // the opening, the open door and the figure, and the figure's shadow comes last, spreading
  // towards the viewer from 0.2 to 0.5 of the door's width.
  return (
    rect(0, 0, width, height, colors.dark) +
    rect(0, floor, width, height - floor, colors.deep) +
    path(
      `M${round(x)} ${round(floor)}h${round(wide)}L${round(x + wide * 2)} ${height}H${round(x - wide * 0.7)}z`,
      colors.accent,
      'opacity=".85"',
    ) +
    rect(x, top, wide, floor - top, colors.glow) +
    path(
      `M${round(x + wide)} ${round(top)}l${round(wide * 0.55)} ${round(-wide * 0.16)}V${round(floor + wide * 0.24)}l${round(-wide * 0.55)} ${round(-wide * 0.24)}z`,
      colors.middle,
    ) +
    circle(x + wide * 1.42, (top + floor) / 2 + 6, 1.8, colors.glow) +
    figure(x + wide * 0.48, floor + height * 0.03, height * 0.27, colors.deep) +
    path(
      `M${round(x + wide * 0.38)} ${round(floor + height * 0.03)}h${round(wide * 0.2)}l${round(wide * 0.1)} ${round(height * 0.3)}h${round(-wide * 0.5)}z`,
      colors.deep,
      'opacity=".55"',
    )
  );
};

export const facade: Scene = ({ width, height }, colors, dice) => {
  const columns = Math.round(width / 42);
  const rows = Math.ceil(height / 46);
  const wide = width / columns;
  // The lit window avoids the top row and the lowest ones. A wide box of 400 by 225 has 5 rows, so
  // only row 1 is left; the inner Math.max keeps the upper bound from dropping below 1 on lower
  // boxes.
  const lit = { column: dice.roll(0, columns - 1), row: dice.roll(1, Math.max(1, rows - 4)) };
  const shade = [colors.deep, colors.deep, colors.middle, colors.accent];
  return (
    rect(0, 0, width, height, colors.dark) +
    repeat(columns * rows, (index) => {
      const column = index % columns;
      const row = Math.floor(index / columns);
      const isLit = column === lit.column && row === lit.row;
      const x = column * wide + wide * 0.2;
      const y = row * 46 + 11;
      const pane = rect(x, y, wide * 0.6, 29, isLit ? colors.glow : dice.pick(shade));
      const sill = rect(x - 2, y + 29, wide * 0.6 + 4, 2.5, colors.middle);
      // The sill goes on after the figure, so the person seems to stand inside the room. A lit
      // pane also skips the throw for a shade.
      return pane + (isLit ? figure(x + wide * 0.3, y + 29, 21, colors.deep) : '') + sill;
    })
  );
};

export const rain: Scene = ({ width, height }, colors, dice) => {
  const x = width * (0.4 + dice.roll(0, 2) / 10);
  const radius = Math.min(width, height) * 0.27;
  const y = height * 0.42;
  // Strokes may begin 10 units above the box, so the rain does not start at a visible line. The
  // umbrella follows the figure to lie over it, and its lower edge is four curves of half a
  // radius, bending up and down in turn, which together lead back across the full width.
  return (
    rect(0, height * 0.76, width, height * 0.24, colors.deep) +
    repeat(34, () =>
      line(
        `M${dice.roll(0, width)} ${dice.roll(-10, Math.round(height * 0.74))}l-5 ${dice.roll(14, 26)}`,
        colors.glow,
        0.9,
        'opacity=".5"',
      ),
    ) +
    figure(x, height * 0.77, height * 0.3, colors.deep) +
    path(
      `M${round(x - radius)} ${round(y)}a${round(radius)} ${round(radius)} 0 0 1 ${round(radius * 2)} 0q${round(-radius / 4)} -9 ${round(-radius / 2)} 0t${round(-radius / 2)} 0t${round(-radius / 2)} 0t${round(-radius / 2)} 0z`,
      colors.accent,
    ) +
    line(`M${round(x)} ${round(y - 3)}v${round(height * 0.16)}`, colors.paper, 1.6) +
    path(
      `M${round(x - radius * 0.8)} ${round(height * 0.8)}h${round(radius * 1.6)}l-8 5h${round(-radius * 1.6 + 20)}z`,
      colors.accent,
      'opacity=".35"',
    )
  );
};
