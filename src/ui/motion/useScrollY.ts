import { useAnimatedScrollHandler, useSharedValue } from 'react-native-reanimated';

/** The scroll offset of an animated list, for a parallax that never re-renders. */
export function useScrollY() {
  const scrollY = useSharedValue(0);
  const onScroll = useAnimatedScrollHandler((event) => {
    scrollY.set(event.contentOffset.y);
  });
  return { scrollY, onScroll };
}
