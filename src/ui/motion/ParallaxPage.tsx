import { type ComponentProps, type ReactNode, useDeferredValue } from 'react';
import Animated from 'react-native-reanimated';

import { closeKeyboardOnDrag } from '@/platform/closeKeyboardOnDrag';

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
      {...closeKeyboardOnDrag}
      showsVerticalScrollIndicator={false}
      {...props}
    >
      {content}
    </Animated.ScrollView>
  );
}
