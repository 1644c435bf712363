import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';

import type { IconName } from '@/ui/iconName';

import { IconButton } from './IconButton';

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
export function BlurCircleButton({ accessibilityLabel, size = 40, style, ...button }: Props) {
  return (
    <IconButton
      {...button}
      label={accessibilityLabel}
      size={size}
      color="#FFFFFF"
      background="rgba(16,16,20,0.5)"
      style={[styles.outline, style]}
    />
  );
}

const styles = StyleSheet.create({
  outline: { borderWidth: StyleSheet.hairlineWidth, borderColor: 'rgba(255,255,255,0.18)' },
});
