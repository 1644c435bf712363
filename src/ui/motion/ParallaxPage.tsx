import type { ComponentProps } from 'react';
import { Platform } from 'react-native';
import Animated from 'react-native-reanimated';

/** A page under a picture that follows its scrolling; `onScroll` is a worklet handler. */
export function ParallaxPage(props: ComponentProps<typeof Animated.ScrollView>) {
  return (
    <Animated.ScrollView
      scrollEventThrottle={16}
      keyboardShouldPersistTaps="handled"
      // In the browser every scroll event would do it, also those that bring a field into view.
      keyboardDismissMode={Platform.OS === 'web' ? 'none' : 'on-drag'}
      showsVerticalScrollIndicator={false}
      {...props}
    />
  );
}
