import { hash } from '../../demo/catalogue/random.ts';

/** The surface a scene is drawn on. */
export type Box = { width: number; height: number };

/** A seeded random number generator. */
export type Dice = {
  /** A whole number from low to high. */
  roll(low: number, high: number): number;
  pick<T>(list: readonly T[]): T;
};

export function diceFor(...seed: (string | number)[]): Dice {
  const start = hash('picture', ...seed);
  let turn = 0;
  const next = () => hash(start, turn++);
  return {
    roll: (low, high) => low + (next() % (high - low + 1)),
    pick: (list) => list[next() % list.length]!,
  };
}

/** As many results as wanted, one after the other. */
export function repeat(count: number, draw: (index: number) => string): string {
  return Array.from({ length: Math.max(0, count) }, (_, index) => draw(index)).join('');
}

export function rect(x: number, y: number, width: number, height: number, fill: string, more = '') {
  return `<rect x="${round(x)}" y="${round(y)}" width="${round(width)}" height="${round(height)}" fill="${fill}"${more && ` ${more}`}/>`;
}

export function circle(x: number, y: number, radius: number, fill: string, more = ''): string {
  return `<circle cx="${round(x)}" cy="${round(y)}" r="${round(radius)}" fill="${fill}"${more && ` ${more}`}/>`;
}

export function path(shape: string, fill: string, more = ''): string {
  return `<path d="${shape}" fill="${fill}"${more && ` ${more}`}/>`;
}

export function line(shape: string, color: string, width: number, more = ''): string {
  return `<path d="${shape}" fill="none" stroke="${color}" stroke-width="${width}"${more && ` ${more}`}/>`;
}

export function round(value: number): number {
  return Math.round(value * 10) / 10;
}

/** A gradient from top to bottom, to be used as url(#id). */
export function gradient(
  id: string,
  ...stops: [offset: number, color: string, opacity?: number][]
) {
  const inside = stops
    .map(
      ([offset, color, opacity]) =>
        `<stop offset="${offset}" stop-color="${color}"${opacity === undefined ? '' : ` stop-opacity="${opacity}"`}/>`,
    )
    .join('');
  return `<linearGradient id="${id}" x1="0" y1="0" x2="0" y2="1">${inside}</linearGradient>`;
}

/** Somebody standing there, seen from behind. */
export function figure(x: number, ground: number, height: number, color: string): string {
  const head = height * 0.13;
  const half = height * 0.14;
  const shoulder = ground - height + head * 2.3;
  return (
    circle(x, ground - height + head, head, color) +
    path(
      `M${round(x - half)} ${round(shoulder + half)}q0 ${round(-half)} ${round(half)} ${round(-half)}` +
        `t${round(half)} ${round(half)}L${round(x + half * 0.75)} ${round(ground)}H${round(x - half * 0.75)}z`,
      color,
    )
  );
}
