import type { ComponentProps } from 'react';
import Animated from 'react-native-reanimated';

/** A page under a picture that follows its scrolling; `onScroll` is a worklet handler. */
export function ParallaxPage(props: ComponentProps<typeof Animated.ScrollView>) {
  return (
    <Animated.ScrollView
      scrollEventThrottle={16}
      keyboardShouldPersistTaps="handled"
      keyboardDismissMode="interactive"
      showsVerticalScrollIndicator={false}
      {...props}
    />
  );
}
