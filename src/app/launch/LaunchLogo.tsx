import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import Animated, { type AnimatedStyle } from 'react-native-reanimated';
import Svg, { Circle, Defs, RadialGradient, Stop } from 'react-native-svg';

import { LAUNCH } from '@/ui/motion/motion';
import { VondrelLogo } from '@/ui/pictures/VondrelLogo';

const SIDE = LAUNCH.logoSize + 4 * LAUNCH.glowRadius;
const GLOW = '#F7C81D';

type Props = {
  glowStyle: StyleProp<AnimatedStyle<ViewStyle>>;
  logoStyle: StyleProp<AnimatedStyle<ViewStyle>>;
};

/** The logo over its glow; the given styles animate both. */
export function LaunchLogo({ glowStyle, logoStyle }: Props) {
  return (
    <>
      <Animated.View style={[styles.glow, glowStyle]}>
        <Svg width={SIDE} height={SIDE}>
          <Defs>
            <RadialGradient id="glow" cx="50%" cy="50%" r="50%">
              <Stop offset="0" stopColor={GLOW} stopOpacity={0.3} />
              <Stop offset="0.45" stopColor={GLOW} stopOpacity={0.1} />
              <Stop offset="1" stopColor={GLOW} stopOpacity={0} />
            </RadialGradient>
          </Defs>
          <Circle cx={SIDE / 2} cy={SIDE / 2} r={SIDE / 2} fill="url(#glow)" />
        </Svg>
      </Animated.View>
      <Animated.View style={logoStyle}>
        <VondrelLogo size={LAUNCH.logoSize} />
      </Animated.View>
    </>
  );
}

const styles = StyleSheet.create({ glow: { position: 'absolute', pointerEvents: 'none' } });
