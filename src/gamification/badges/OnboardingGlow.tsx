/*
 * Draws a circle whose radial gradient fades out towards the rim, and centres the children over
 * it. The Svg is positioned absolutely, so it does not push the children aside, and it comes first
 * so that they are painted on top of it.
 */
import { type PropsWithChildren, useId } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import Svg, { Circle, Defs, RadialGradient, Stop } from 'react-native-svg';

import { type Color, resolveColor } from '@/ui/theme';
import { useTheme } from '@/ui/ThemeProvider';

type Props = PropsWithChildren<{ size?: number; color?: Color; style?: StyleProp<ViewStyle> }>;

/** A soft round glow behind its children. */
export function OnboardingGlow({ size = 220, color = 'primary', style, children }: Props) {
  const tint = resolveColor(useTheme().colors, color);
  // React's ids can contain characters such as colons, which are removed so that the id fits into
  // `url(#…)`. An id per instance keeps two glows from sharing one gradient.
  const gradientId = `glow${useId().replace(/\W/g, '')}`;
  return (
    <View style={[styles.square, { width: size, height: size }, style]}>
      <Svg width={size} height={size} style={StyleSheet.absoluteFill}>
        <Defs>
          <RadialGradient id={gradientId} cx="50%" cy="50%" r="50%">
            <Stop offset="0%" stopColor={tint} stopOpacity={0.32} />
            <Stop offset="45%" stopColor={tint} stopOpacity={0.1} />
            <Stop offset="100%" stopColor={tint} stopOpacity={0} />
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
