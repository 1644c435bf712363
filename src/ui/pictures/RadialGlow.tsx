/*
 * Paints one circle with a radial gradient that fades from the centre through `midpoint` to
 * nothing at the rim, and centres the children over it. The drawing is positioned absolutely, so
 * it takes no part in laying out the children.
 */
import { type PropsWithChildren, useId } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import Svg, { Circle, Defs, RadialGradient, Stop } from 'react-native-svg';

import { type Color, resolveColor } from '@/ui/theme/theme';
import { useTheme } from '@/ui/theme/ThemeProvider';

export type GlowProps = PropsWithChildren<{
  size: number;
  color?: Color;
  /** Opacities at the centre and at `midpoint`; the rim is transparent. */
  opacities: [number, number];
  /** As a share of the radius. */
  midpoint: number;
  style?: StyleProp<ViewStyle>;
}>;

/** A soft round glow behind its children. */
export function RadialGlow(props: GlowProps) {
  const { size, color = 'primary', opacities, midpoint, style, children } = props;
  const tint = resolveColor(useTheme().colors, color);
  // The gradient is looked up by this id, so each glow needs its own. `useId` may return
  // punctuation, which is stripped to keep the `url(#…)` reference plain: ":r1:" becomes "glowr1".
  const gradientId = `glow${useId().replace(/\W/g, '')}`;
  // `style` comes last and may override the box's measurements, while the drawing keeps `size`.
  return (
    <View style={[styles.square, { width: size, height: size }, style]}>
      <Svg width={size} height={size} style={StyleSheet.absoluteFill}>
        <Defs>
          <RadialGradient id={gradientId} cx="50%" cy="50%" r="50%">
            <Stop offset={0} stopColor={tint} stopOpacity={opacities[0]} />
            <Stop offset={midpoint} stopColor={tint} stopOpacity={opacities[1]} />
            <Stop offset={1} stopColor={tint} stopOpacity={0} />
          </RadialGradient>
        </Defs>
        <Circle cx={size / 2} cy={size / 2} r={size / 2} fill={`url(#${gradientId})`} />
      </Svg>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  square: { alignSelf: 'center', alignItems: 'center', justifyContent: 'center' },
});
