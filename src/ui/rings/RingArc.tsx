import { Circle } from 'react-native-svg';

type Props = {
  /** Side of the square that the ring is centred in. */
  size: number;
  radius: number;
  width: number;
  color: string;
  /** Share of the circle covered, from 0 to 1. */
  share: number;
  /** Where the arc starts, as a share of the circle after twelve o'clock. */
  start?: number;
  round?: boolean;
};

/** Part of a ring, drawn clockwise from twelve o'clock on. */
export function RingArc({ size, radius, width, color, share, start = 0, round = false }: Props) {
  // Round ends would leave a dot.
  if (share <= 0) return null;
  const centre = size / 2;
  const circumference = 2 * Math.PI * radius;
  return (
    <Circle
      cx={centre}
      cy={centre}
      r={radius}
      fill="none"
      stroke={color}
      strokeWidth={width}
      strokeLinecap={round ? 'round' : 'butt'}
      strokeDasharray={[circumference, circumference]}
      strokeDashoffset={circumference * (1 - share)}
      transform={`rotate(${start * 360 - 90} ${centre} ${centre})`}
    />
  );
}
