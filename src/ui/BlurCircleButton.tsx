import Ionicons from '@expo/vector-icons/Ionicons';
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';

import type { IconName } from './iconName';
import { SCALE } from './motion';
import { PressableScale } from './PressableScale';

type Props = {
  icon: IconName;
  onPress?: () => void;
  /** What the icon means, for screen readers. */
  accessibilityLabel: string;
  size?: number;
  iconSize?: number;
  style?: StyleProp<ViewStyle>;
};

/** Round translucent icon button over header images. */
export function BlurCircleButton({
  icon,
  onPress,
  accessibilityLabel,
  size = 40,
  iconSize = 20,
  style,
}: Props) {
  return (
    <PressableScale
      onPress={onPress}
      accessibilityRole="button"
      accessibilityLabel={accessibilityLabel}
      scaleTo={SCALE.pressIcon}
      hitSlop={8}
      style={[styles.circle, { width: size, height: size, borderRadius: size / 2 }, style]}
    >
      <Ionicons name={icon} size={iconSize} color="#FFFFFF" />
    </PressableScale>
  );
}

const styles = StyleSheet.create({
  circle: {
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(16,16,20,0.5)',
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: 'rgba(255,255,255,0.18)',
  },
});
