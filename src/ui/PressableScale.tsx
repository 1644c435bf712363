import type { ReactNode } from 'react';
import {
  Pressable,
  type PressableProps,
  type StyleProp,
  StyleSheet,
  type ViewStyle,
} from 'react-native';
import Animated, { type AnimatedStyle } from 'react-native-reanimated';

import { lightImpact } from '@/platform/haptics';
import { HitSlopArea } from '@/platform/HitSlopArea';

import { ariaState } from './ariaState';
import { SCALE } from './motion';
import { usePressScale } from './usePressScale';
import { useTapOrScroll } from './useTapOrScroll';

type Props = Omit<PressableProps, 'children' | 'style' | 'disabled'> & {
  children?: ReactNode;
  /** Style of the scaled container; the touch target around it has none of its own. */
  style?: StyleProp<AnimatedStyle<ViewStyle>>;
  scaleTo?: number;
  dim?: boolean;
  /** Gives a light haptic impact when a press begins. */
  haptic?: boolean;
  disabled?: boolean;
};

// The browser's pressable would wait 50 ms before it reports a press.
const reportAtOnce: object = { delayPressIn: 0 };

/** The press feedback of every card, row and button: shrinks and dims, and takes no scroll for a tap. */
export function PressableScale({
  children,
  onPress,
  onLongPress,
  onPressIn,
  onPressOut,
  style,
  scaleTo = SCALE.pressIn,
  dim = true,
  haptic = false,
  disabled = false,
  hitSlop = 6,
  accessibilityState,
  ...others
}: Props) {
  const { opacity, borderRadius } = (StyleSheet.flatten(style) ?? {}) as ViewStyle;
  const press = usePressScale({ scaleTo, dim, restOpacity: Number(opacity ?? 1) });
  const tap = useTapOrScroll();

  return (
    <Pressable
      pressRetentionOffset={24}
      {...reportAtOnce}
      {...ariaState(accessibilityState)}
      {...others}
      hitSlop={hitSlop}
      disabled={disabled}
      // Nothing to see but the browser's focus ring, which takes the shape of the content.
      style={{ borderRadius }}
      onPressIn={(event) => {
        tap.trackPressIn(event);
        if (haptic) lightImpact();
        press.onPressIn();
        onPressIn?.(event);
      }}
      onTouchMove={(event) => {
        if (tap.onTouchMove(event)) press.onPressOut();
      }}
      onPressOut={(event) => {
        press.onPressOut();
        onPressOut?.(event);
      }}
      onPress={
        onPress &&
        ((event) => {
          if (tap.shouldCommit()) onPress(event);
        })
      }
      onLongPress={
        onLongPress &&
        ((event) => {
          if (tap.shouldCommit()) onLongPress(event);
        })
      }
    >
      {!disabled && <HitSlopArea hitSlop={hitSlop ?? 0} />}
      <Animated.View style={[styles.content, style, press.animatedStyle]}>{children}</Animated.View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  // Touches belong to the target around it, or to pressables among the children.
  content: { pointerEvents: 'box-none' },
});
