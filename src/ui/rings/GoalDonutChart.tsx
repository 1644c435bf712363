/*
 * Turns slice values into consecutive arcs over a full track ring.
 */
import Svg, { Circle } from 'react-native-svg';

import { RingArc } from './RingArc';

type Slice = { key: string; value?: number | null; color: string };

type Props = { slices?: Slice[]; size?: number; strokeWidth?: number; trackColor?: string };

/** Shares of a whole as a ring, clockwise from twelve o'clock. */
export function GoalDonutChart({
  slices = [],
  size = 160,
  strokeWidth = 22,
  trackColor = '#26262F',
}: Props) {
  // A stroke straddles its radius, so half its width is taken off each side: (160 - 22) / 2 = 69,
  // and 69 + 11 reaches the edge at 80.
  const radius = (size - strokeWidth) / 2;
  return (
    <Svg width={size} height={size}>
      <Circle
        cx={size / 2}
        cy={size / 2}
        r={radius}
        fill="none"
        stroke={trackColor}
        strokeWidth={strokeWidth}
      />
      {donutArcs(slices).map(({ key, ...arc }) => (
        <RingArc key={key} {...arc} size={size} radius={radius} width={strokeWidth} />
      ))}
    </Svg>
  );
}

function donutArcs(slices: Slice[]) {
  const total = slices.reduce((sum, slice) => sum + (slice.value ?? 0), 0);
  // Leaves just the track, and avoids dividing by zero.
  if (total <= 0) return [];
  let start = 0;
  // Each arc starts where the previous one ended, so the order of slices matters: values 1 and 3
  // give shares 0.25 and 0.75, starting at 0 and 0.25.
  return slices.flatMap(({ key, value, color }) => {
    if (!value || value < 0) return [];
    const arc = { key, color, start, share: value / total };
    start += arc.share;
    return [arc];
  });
}
