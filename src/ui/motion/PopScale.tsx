import { type PropsWithChildren, useEffect, useRef } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withSpring } from 'react-native-reanimated';

import { SCALE } from './motion';

/** Speed 30 and bounciness 14 in the terms of a physical spring. */
const POP_SPRING = { stiffness: 724, damping: 24, mass: 1 };

type Props = PropsWithChildren<{ trigger: unknown; style?: StyleProp<ViewStyle> }>;

/** Makes its children pop whenever `trigger` changes after the first render. */
export function PopScale({ trigger, style, children }: Props) {
  const scale = useSharedValue(1);
  const previous = useRef(trigger);
  useEffect(() => {
    if (Object.is(previous.current, trigger)) return;
    previous.current = trigger;
    scale.set(SCALE.popFrom);
    scale.set(withSpring(1, POP_SPRING));
  }, [trigger, scale]);
  const pop = useAnimatedStyle(() => ({ transform: [{ scale: scale.get() }] }));
  return <Animated.View style={[style, pop]}>{children}</Animated.View>;
}
