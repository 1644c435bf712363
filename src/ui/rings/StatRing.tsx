/*
 * Draws a main track with its progress arc, then a fainter track and an arc for each inner ring,
 * with the children centred on top. `placeInnerRings` decides how many inner rings fit and how
 * wide they are; those beyond that are not drawn. An arc with no progress draws nothing, so its
 * track shows alone.
 */
import { Fragment, type PropsWithChildren } from 'react';
import { StyleSheet, View } from 'react-native';
import Svg, { Circle } from 'react-native-svg';

import { RingArc } from './RingArc';
import { clampShare, type InnerRing, placeInnerRings } from './statRings';

type Props = PropsWithChildren<{
  /** Share of the main ring to fill, from 0 to 1. */
  progress?: number | null;
  size?: number;
  strokeWidth?: number;
  color?: string;
  trackColor?: string;
  /** One inner ring; `extraRings` takes its place when given. */
  progress2?: number | null;
  /**
   * Also colours those `extraRings` that bring no colour of their own.
   */
  color2?: string;
  /** Inner rings from the outside in. */
  extraRings?: InnerRing[] | null;
}>;

/** A progress ring, with further rings inside and its children in the middle. */
export function StatRing({
  progress = 0,
  size = 76,
  strokeWidth = 7,
  color = '#F7C81D',
  trackColor = '#26262F',
  progress2,
  color2 = '#7C6CF0',
  extraRings,
  children,
}: Props) {
  const centre = size / 2;
  // By default (76 - 7) / 2 = 34.5, which keeps the stroke's outer edge on the box's border.
  const radius = (size - strokeWidth) / 2;
  // Null or undefined means no inner ring, whereas 0 still gives one with an empty track.
  const single = progress2 == null ? [] : [{ progress: progress2 }];
  // An empty `extraRings` counts as not given. With the defaults the first inner ring is 7 × 0.72
  // = 5.04 wide at radius 25.98. Radii shrink from ring to ring, which makes them usable as keys
  // below.
  const inner = placeInnerRings(extraRings?.length ? extraRings : single, radius, strokeWidth);

  return (
    <View style={[styles.box, { width: size, height: size }]}>
      <Svg width={size} height={size} style={StyleSheet.absoluteFill}>
        <Circle
          cx={centre}
          cy={centre}
          r={radius}
          fill="none"
          stroke={trackColor}
          strokeWidth={strokeWidth}
        />
        <RingArc
          size={size}
          radius={radius}
          width={strokeWidth}
          color={color}
          share={clampShare(progress)}
          round
        />
        {inner.map((ring) => (
          <Fragment key={ring.radius}>
            <Circle
              cx={centre}
              cy={centre}
              r={ring.radius}
              fill="none"
              stroke={trackColor}
              strokeOpacity={0.55}
              strokeWidth={ring.width}
            />
            <RingArc
              size={size}
              radius={ring.radius}
              width={ring.width}
              color={ring.color ?? color2}
              share={ring.progress}
              round
            />
          </Fragment>
        ))}
      </Svg>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  box: { alignItems: 'center', justifyContent: 'center' },
});
