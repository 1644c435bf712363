export type InnerRing = { progress?: number | null; color?: string };

type PlacedRing = { radius: number; width: number; progress: number; color?: string };

const GAP = 2.5;

export function clampShare(progress: number | null | undefined): number {
  return Math.min(1, Math.max(0, Number(progress) || 0));
}

/** Places rings inside a main ring, from the outside in, until one would be too small to read. */
export function placeInnerRings(
  rings: InnerRing[],
  mainRadius: number,
  mainWidth: number,
): PlacedRing[] {
  const placed: PlacedRing[] = [];
  let edge = mainRadius - mainWidth / 2 - GAP;
  for (const [index, ring] of rings.entries()) {
    const width = Math.max(2.5, mainWidth * (0.72 - 0.06 * index));
    const radius = edge - width / 2;
    if (radius <= 4) break;
    placed.push({ radius, width, progress: clampShare(ring.progress), color: ring.color });
    edge = radius - width / 2 - GAP;
  }
  return placed;
}
