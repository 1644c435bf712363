import { type ReactNode, useRef } from 'react';
import {
  type AccessibilityRole,
  type AccessibilityState,
  Pressable,
  type PressableProps,
  type StyleProp,
  StyleSheet,
  type ViewStyle,
} from 'react-native';
import Animated, { type AnimatedStyle } from 'react-native-reanimated';

import { nameProps } from '@/platform/accessibilityProps';
import { lightImpact } from '@/platform/haptics';
import { HitSlopArea } from '@/platform/HitSlopArea';
import { SCALE } from '@/ui/motion/motion';

import { ariaState } from './ariaState';
import { acceptPress, pointerPress } from './doubleTap';
import { usePressScale } from './usePressScale';
import { useTapOrScroll } from './useTapOrScroll';

/** What every pressable piece of the kit passes through. */
export type ControlProps = Omit<PressableProps, 'children' | 'style' | 'disabled'> & {
  scaleTo?: number;
  /** A number is the opacity while pressed. */
  dim?: boolean | number;
  /** Gives a light haptic impact when a press begins. */
  haptic?: boolean;
  /** Takes quick presses in a row, as a stepper must; elsewhere the second half of a double tap is ignored. */
  repeatable?: boolean;
  disabled?: boolean;
};

type Props = ControlProps & {
  children?: ReactNode;
  /** Style of the scaled container. */
  style?: StyleProp<AnimatedStyle<ViewStyle>>;
  /** Style of the touch target around it: `flex`, `position` and the like belong here. */
  outerStyle?: StyleProp<ViewStyle>;
};

/** Radios and checkboxes are "checked"; other controls are "selected". */
export function choiceState(
  role: AccessibilityRole,
  chosen: boolean | undefined,
): AccessibilityState {
  return role === 'radio' || role === 'checkbox' ? { checked: !!chosen } : { selected: chosen };
}

// The browser's pressable would wait 50 ms before it reports a press.
const reportAtOnce: object = { delayPressIn: 0 };

/** The press feedback of every card, row and button: shrinks and dims. A scroll is not a tap. */
export function PressableScale({
  children,
  onPress,
  onLongPress,
  onPressIn,
  onPressOut,
  style,
  outerStyle,
  scaleTo = SCALE.pressIn,
  dim = true,
  haptic = false,
  repeatable = false,
  disabled = false,
  hitSlop = 6,
  accessibilityState,
  accessibilityLabel,
  accessibilityHint,
  ...others
}: Props) {
  const { opacity, borderRadius } = (StyleSheet.flatten(style) ?? {}) as ViewStyle;
  const press = usePressScale({ scaleTo, dim, restOpacity: Number(opacity ?? 1) });
  const tap = useTapOrScroll();
  const wasLongPress = useRef(false);

  return (
    <Pressable
      pressRetentionOffset={24}
      {...reportAtOnce}
      {...ariaState(accessibilityState, others.role ?? others.accessibilityRole)}
      {...nameProps(accessibilityLabel, accessibilityHint)}
      {...others}
      hitSlop={hitSlop}
      disabled={disabled}
      // The radius shapes the browser's focus ring.
      style={[{ borderRadius }, onLongPress && styles.unselectable, outerStyle]}
      onPressIn={(event) => {
        tap.trackPressIn(event);
        wasLongPress.current = false;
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
          // TalkBack and keyboards press without a touch: the last one may have been a scroll.
          const isTap = tap.shouldCommit() || !pointerPress(event);
          if (isTap && (acceptPress(event) || repeatable)) onPress(event);
        })
      }
      onLongPress={
        onLongPress &&
        ((event) => {
          if (!tap.shouldCommit()) return;
          wasLongPress.current = true;
          onLongPress(event);
        })
      }
      onTouchEnd={(event) => {
        // A browser would click what the long press has opened below the finger.
        if (wasLongPress.current) event.preventDefault();
      }}
    >
      {!disabled && <HitSlopArea hitSlop={hitSlop ?? 0} />}
      <Animated.View style={[styles.content, style, press.animatedStyle]}>{children}</Animated.View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  // Touches belong to the target around it, or to pressables among the children.
  content: { pointerEvents: 'box-none' },
  // An iPhone's browser would select the text below a long press.
  unselectable: { userSelect: 'none' } as object,
});
