import { useEffect, useRef } from 'react';
import { Pressable, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import Animated, {
  useAnimatedStyle,
  useSharedValue,
  withSpring,
  withTiming,
} from 'react-native-reanimated';

import { nameProps } from '@/platform/accessibilityProps';
import { lightImpact } from '@/platform/haptics';
import { HitSlopArea } from '@/platform/HitSlopArea';
import { Icon } from '@/ui/Icon';
import type { IconName } from '@/ui/iconName';
import { DURATION, PRESS, SCALE, SPRING } from '@/ui/motion/motion';
import { useTheme } from '@/ui/theme/ThemeProvider';

import { ariaState } from './ariaState';
import { CheckWaveDots } from './CheckWaveDots';
import { splitPlacement, touchSlop } from './controlLayout';
import { acceptPress } from './doubleTap';

type Props = {
  onPress?: () => void;
  /** Shows moving dots in place of the icon and ignores presses. */
  busy?: boolean;
  disabled?: boolean;
  size?: number;
  style?: StyleProp<ViewStyle>;
  /** Null leaves the circle empty. */
  icon?: IconName | null;
  iconColor?: string;
  accessibilityLabel?: string;
  /** What gets ticked; tells the buttons of a list apart. */
  accessibilityHint?: string;
};

/** The round tick button. Its icon pops when `busy` ends. */
export function QuickCheckButton({
  onPress,
  busy = false,
  disabled = false,
  size = 28,
  style,
  icon = 'checkmark',
  iconColor,
  accessibilityLabel,
  accessibilityHint,
}: Props) {
  const { colors } = useTheme();
  const scale = useSharedValue(1);
  const opacity = useSharedValue(1);
  const pop = useSharedValue(1);
  const isIdle = !busy && !disabled;

  const wasBusy = useRef(busy);
  useEffect(() => {
    if (wasBusy.current && !busy) {
      pop.set(SCALE.popFrom);
      pop.set(withSpring(1, SPRING.bounce));
    }
    wasBusy.current = busy;
  }, [busy, pop]);

  const pressed = useAnimatedStyle(() => ({
    opacity: opacity.get(),
    transform: [{ scale: scale.get() }],
  }));
  const popped = useAnimatedStyle(() => ({ transform: [{ scale: pop.get() }] }));

  const [placement, circle] = splitPlacement(style);
  const hitSlop = touchSlop(size, size);
  const tint = iconColor ?? colors.onPrimary;
  return (
    <Pressable
      onPress={(event) => {
        if (isIdle && acceptPress(event)) onPress?.();
      }}
      disabled={!isIdle}
      hitSlop={hitSlop}
      accessibilityRole="button"
      {...nameProps(accessibilityLabel, accessibilityHint)}
      {...ariaState({ busy, disabled: !isIdle })}
      style={[{ borderRadius: size / 2 }, placement]}
      onPressIn={() => {
        lightImpact();
        scale.set(withSpring(SCALE.pressIcon, SPRING.press));
        opacity.set(withTiming(PRESS.dimOpacity, { duration: DURATION.fast }));
      }}
      onPressOut={() => {
        scale.set(withSpring(1, SPRING.press));
        opacity.set(withTiming(1, { duration: DURATION.base }));
      }}
    >
      {/* Also while busy, or a second tap would reach the poster below. */}
      {!disabled && <HitSlopArea hitSlop={hitSlop} />}
      <Animated.View
        style={[
          styles.circle,
          { width: size, height: size, borderRadius: size / 2, backgroundColor: colors.primary },
          circle,
          pressed,
        ]}
      >
        {busy ? (
          <CheckWaveDots size={size} color={tint} />
        ) : (
          icon && (
            <Animated.View style={popped}>
              <Icon name={icon} size={Math.round(size * 0.58)} color={tint} />
            </Animated.View>
          )
        )}
      </Animated.View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  circle: { alignItems: 'center', justifyContent: 'center', pointerEvents: 'none' },
});
