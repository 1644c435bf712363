/*
 * Builds SVG fragments for motifs made of plain geometry, such as discs, wedges, tiles and arcs.
 * Each scene takes the box, a palette and the dice, and returns markup without an outer svg
 * element. Strings that come later are painted over earlier ones, so the order of the pieces is
 * their depth. Positions are mostly fractions of the box, which lets one motif serve wide and
 * upright pictures. Chance enters only through the dice, so adding, dropping or moving a throw can
 * change the picture that a seed gives.
 */
import { circle, line, path, rect, repeat, round } from './canvas.ts';
import type { Scene } from './landscapes.ts';

export const planet: Scene = ({ width, height }, colors, dice) => {
  const x = width * (0.42 + dice.roll(0, 2) / 10);
  const y = height * 0.38;
  const radius = Math.min(width, height) * (0.22 + dice.roll(0, 6) / 100);
  const tilt = dice.roll(-28, 28);
  // Half is the sweep flag of the arc: '1' runs from the left end over the top, '0' runs
  // underneath. The upper half is drawn before the disc and the lower half after it, so the ring
  // seems to pass behind the planet and then in front.
  const ring = (half: string) =>
    line(
      `M${round(x - radius * 1.75)} ${round(y)}a${round(radius * 1.75)} ${round(radius * 0.42)} 0 0 ${half} ${round(radius * 3.5)} 0`,
      colors.glow,
      round(radius * 0.1),
    );
  return (
    repeat(46, () =>
      circle(
        dice.roll(0, width),
        dice.roll(0, height),
        dice.pick([0.5, 0.7, 1.2]),
        colors.paper,
        'opacity=".8"',
      ),
    ) +
    `<g transform="rotate(${tilt} ${round(x)} ${round(y)})">${ring('1')}` +
    circle(x, y, radius, colors.accent) +
    path(
      `M${round(x - radius)} ${round(y)}a${round(radius)} ${round(radius)} 0 0 0 ${round(radius * 2)} 0q${round(-radius)} ${round(radius * 0.9)} ${round(-radius * 2)} 0z`,
      colors.middle,
    ) +
    `${ring('0')}</g>` +
    circle(width * dice.pick([0.16, 0.84]), height * 0.14, radius * 0.22, colors.middle) +
    path(
      `M0 ${round(height * 0.84)}q${width / 2} ${round(-height * 0.1)} ${width} 0V${height}H0z`,
      colors.deep,
    )
  );
};

export const rays: Scene = ({ width, height }, colors, dice) => {
  const x = width * dice.pick([0.3, 0.5, 0.7]);
  const y = height * 0.56;
  // Width plus height is longer than the diagonal, so the outer ends of the wedges lie outside the
  // box from any centre within it.
  const reach = width + height;
  // Counts the edges, not the wedges: edges 0 and 1 bound the first wedge, 2 and 3 the next, which
  // gives 11 wedges with equal gaps of sky. It has to stay even for the pairs to work out.
  const count = 22;
  const point = (index: number) => {
    const angle = (index * 2 * Math.PI) / count;
    return `${round(x + Math.cos(angle) * reach)} ${round(y + Math.sin(angle) * reach)}`;
  };
  const radius = Math.min(width, height) * 0.2;
  const tower = width * dice.pick([0.24, 0.76]);
  return (
    repeat(count / 2, (index) =>
      path(
        `M${round(x)} ${round(y)}L${point(index * 2)}L${point(index * 2 + 1)}z`,
        colors.accent,
        'opacity=".75"',
      ),
    ) +
    circle(x, y, radius, colors.glow) +
    path(
      `M0 ${round(height * 0.68)}l${round(width * 0.2)} -14h${round(width * 0.22)}l12 16h${round(width * 0.3)}l10 -9h${width}V${height}H0z`,
      colors.dark,
    ) +
    path(
      `M${round(tower - 5)} ${round(height * 0.72)}l2 ${round(-height * 0.22)}h6l2 ${round(height * 0.22)}z`,
      colors.deep,
    ) +
    rect(tower - 5.5, height * 0.47, 11, 5, colors.deep) +
    path(`M0 ${round(height * 0.78)}q${width / 2} -16 ${width} 4V${height}H0z`, colors.deep)
  );
};

export const tiles: Scene = ({ width, height }, colors, dice) => {
  // Tiles are square and fill the width exactly: a width of 200 gives 3 columns of about 66.7, and
  // a height of 300 then needs 5 rows. The last row may run past the bottom edge, where it is cut
  // off.
  const columns = Math.max(3, Math.round(width / 66));
  const size = width / columns;
  const shades = [colors.accent, colors.glow, colors.middle, colors.deep, colors.paper];
  // The shapes live in a unit square and are moved and scaled into place later. Turn picks the
  // corner that the quarter disc is centred on, clockwise from the top left, and must be 0 to 3.
  const quarter = (turn: number) =>
    [
      'M0 0h1a1 1 0 0 1-1 1z',
      'M1 0v1a1 1 0 0 1-1-1z',
      'M1 1h-1a1 1 0 0 1 1-1z',
      'M0 1v-1a1 1 0 0 1 1 1z',
    ][turn]!;
  const shapes = [
    ...[0, 1, 2, 3].map(quarter),
    'M0 .5a.5 .5 0 0 1 1 0z',
    'M.1 .5a.4 .4 0 1 0 .8 0a.4 .4 0 1 0-.8 0z',
  ];
  return repeat(columns * Math.ceil(height / size), (index) => {
    const x = (index % columns) * size;
    const y = Math.floor(index / columns) * size;
    // Dark is listed twice to give it more weight than middle. The ground is filtered out of the
    // shades below, since a middle shape on a middle tile would vanish. The extra half unit on the
    // ground hides hairlines between tiles.
    const ground = dice.pick([colors.dark, colors.dark, colors.middle]);
    return (
      rect(x, y, size + 0.5, size + 0.5, ground) +
      path(
        dice.pick(shapes),
        dice.pick(shades.filter((shade) => shade !== ground)),
        `transform="translate(${round(x)} ${round(y)}) scale(${round(size)})"`,
      )
    );
  });
};

export const scales: Scene = ({ width, height }, colors, dice) => {
  const radius = width > height ? 26 : 20;
  const top = height * 0.46;
  const rows = Math.ceil((height - top) / (radius / 2)) + 1;
  // The spare column covers the shift between rows: at width 400 the radius is 26, so 9 arches of
  // 52 starting at -26 reach 442.
  const columns = Math.ceil(width / (radius * 2)) + 1;
  const sun = Math.min(width, height) * 0.27;
  const shades = dice.pick([
    [colors.dark, colors.middle],
    [colors.middle, colors.dark],
  ]);
  return (
    circle(width * (0.4 + dice.roll(0, 2) / 10), height * 0.36, sun, colors.accent) +
    repeat(rows, (row) => {
      const y = top + radius + row * (radius / 2);
      // The row below covers the lower halves, so only the upper ones are drawn.
      const arches = (half: number) =>
        repeat(columns, (column) => {
          // Odd rows move by one radius, which puts their peaks between those of the row before.
          // Subtracting half keeps the centre fixed, so the small inner arch sits in the middle of
          // the large one.
          const x = column * radius * 2 + (row % 2) * radius - half;
          return `M${round(x)} ${round(y)}a${half} ${half} 0 0 1 ${half * 2} 0z`;
        });
      const edge = `stroke="${colors.glow}" stroke-width="1.2"`;
      return (
        path(arches(radius), shades[row % 2]!, edge) + path(arches(radius / 2), colors.deep, edge)
      );
    })
  );
};

export const leaves: Scene = ({ width, height }, colors, dice) => {
  const shades = [colors.middle, colors.accent, colors.dark, colors.glow];
  const stem = (index: number) => {
    const x = width * (0.14 + index * 0.24) + dice.roll(-6, 6);
    const tall = height * (0.45 + dice.roll(0, 30) / 100);
    const shade = shades[(index + dice.roll(0, 1)) % shades.length]!;
    const leaf = (step: number) => {
      const y = height * 0.98 - (tall * (step + 1)) / 6;
      // Leaves shorten towards the tip: 24 for the lowest pair, then 21.6, down to 14.4 for the
      // fifth. Side mirrors the same outline to the left and right of the stem.
      const long = 24 - step * 2.4;
      return [-1, 1]
        .map((side) =>
          path(
            `M${round(x)} ${round(y)}q${round(side * long * 0.3)} ${round(-long)} ${round(side * long)} ${round(-long * 0.9)}q${round(side * -2)} ${round(long * 0.9)} ${round(-side * long)} ${round(long * 0.9)}z`,
            shade,
          ),
        )
        .join('');
    };
    return (
      line(`M${round(x)} ${height}V${round(height - tall * 0.95)}`, shade, 2) + repeat(5, leaf)
    );
  };
  return (
    circle(
      width * dice.pick([0.3, 0.68]),
      height * 0.26,
      Math.min(width, height) * 0.17,
      colors.glow,
    ) + repeat(width > height ? 5 : 4, stem)
  );
};

export const record: Scene = ({ width, height }, colors, dice) => {
  const x = width * dice.pick([0.2, 0.5, 0.85]);
  const y = height * 0.42;
  const radius = Math.min(width, height) * 0.48;
  // The grooves shrink from 0.92 to 0.44 of the radius and so stay outside the label at 0.34.
  // Their arcs end 0.1 below the start, because an SVG arc whose two ends coincide is not drawn at
  // all.
  return (
    circle(x, y, radius, colors.deep) +
    repeat(7, (index) =>
      line(
        `M${round(x - radius * (0.92 - index * 0.08))} ${round(y)}a${round(radius * (0.92 - index * 0.08))} ${round(radius * (0.92 - index * 0.08))} 0 1 1 0 .1`,
        colors.middle,
        0.7,
      ),
    ) +
    circle(x, y, radius * 0.34, colors.accent) +
    circle(x, y, radius * 0.05, colors.paper) +
    repeat(Math.round(width / 11), (index) => {
      // Half the height goes above the line at 84 percent and half below, so a bar grows both
      // ways, like a sound wave.
      const tall = dice.roll(8, Math.round(height * 0.2));
      return rect(
        index * 11 + 3,
        height * 0.84 - tall / 2,
        5,
        tall,
        dice.pick([colors.glow, colors.accent]),
        'rx="2.5"',
      );
    })
  );
};
