import { type ComponentProps, type ReactNode, useDeferredValue } from 'react';
import { Platform } from 'react-native';
import Animated from 'react-native-reanimated';

type Props = ComponentProps<typeof Animated.ScrollView> & { children: ReactNode };

/**
 * A page under a picture that follows its scrolling; `onScroll` is a worklet handler. Its long content
 * renders in steps, so that no tick and no sheet over it waits.
 */
export function ParallaxPage({ children, ...props }: Props) {
  const content = useDeferredValue(children);
  return (
    <Animated.ScrollView
      scrollEventThrottle={16}
      keyboardShouldPersistTaps="handled"
      // In the browser every scroll event would do it, also those that bring a field into view.
      keyboardDismissMode={Platform.OS === 'web' ? 'none' : 'on-drag'}
      showsVerticalScrollIndicator={false}
      {...props}
    >
      {content}
    </Animated.ScrollView>
  );
}
