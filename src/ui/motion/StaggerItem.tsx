import type { PropsWithChildren } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';

import { type ItemId, useEntranceDelay, useEntranceMotion } from './useStaggerEntrance';

type Props = PropsWithChildren<{
  /** Identifies the item within `seen`. */
  id?: ItemId;
  /** Position in its list or screen: the first eight enter one after the other. */
  index: number;
  /** The screen's set from `useStaggerSeen`. */
  seen?: Set<ItemId>;
  style?: StyleProp<ViewStyle>;
}>;

/** Lets its children enter once per screen: they fade in and rise a little. */
export function StaggerItem({ id, index, seen, style, children }: Props) {
  const delay = useEntranceDelay(id, index, seen);
  // The kind of container never changes afterwards, or a focused text field would remount.
  return delay === null ? (
    <View style={style}>{children}</View>
  ) : (
    <EnteringView delay={delay} style={style}>
      {children}
    </EnteringView>
  );
}

type EnteringProps = PropsWithChildren<{
  delay: number;
  duration?: number;
  style?: StyleProp<ViewStyle>;
}>;

/** Fades in and rises a little after the delay. */
export function EnteringView({ delay, duration, style, children }: EnteringProps) {
  const { opacity, translateY } = useEntranceMotion(delay, duration);
  const entrance = useAnimatedStyle(() => ({
    opacity: opacity.get(),
    transform: [{ translateY: translateY.get() }],
  }));
  return <Animated.View style={[style, entrance]}>{children}</Animated.View>;
}
