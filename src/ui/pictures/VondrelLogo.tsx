import { type StyleProp, View, type ViewStyle } from 'react-native';
import Svg, { Line } from 'react-native-svg';

const ASPECT = 545 / 529;

type Props = {
  /** Height; the width follows. */
  size?: number;
  /** Hides it from screen readers. */
  decorative?: boolean;
  style?: StyleProp<ViewStyle>;
};

/** The brand mark: a V that is also a tick. `assets/logo.svg` holds the same drawing for the icons. */
export function VondrelLogo({ size = 34, decorative = false, style }: Props) {
  return (
    <View
      accessible={!decorative}
      aria-hidden={decorative}
      accessibilityRole="image"
      accessibilityLabel="Vondrel"
      style={[{ width: size * ASPECT, height: size }, style]}
    >
      <Svg width="100%" height="100%" viewBox="0 0 545 529">
        <Line x1="87" y1="152" x2="258" y2="440" stroke="#D9A400" {...stroke} />
        <Line x1="258" y1="440" x2="458" y2="88" stroke="#F7C81D" {...stroke} />
      </Svg>
    </View>
  );
}

const stroke = { strokeWidth: 126, strokeLinecap: 'round' } as const;
