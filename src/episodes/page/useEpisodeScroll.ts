import { useEffect, useState } from 'react';
import { useWindowDimensions, type View } from 'react-native';
import Animated, {
  useAnimatedRef,
  useAnimatedScrollHandler,
  useSharedValue,
} from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import { useKeyboardInset, useScreenTopInset } from '@/ui/screen/insets';

/** More comments load once less than this remains below the viewport. */
const LOAD_AHEAD = 400;
const KEYBOARD_GAP = 12;
/** Time for a rising keyboard or an unfolding thread to finish its layout. */
const SETTLED_MS = 300;

/** The episode page's scrolling: the offset for the hero, paging, and keeping an input in view. */
export function useEpisodeScroll(bottomInset: number, maybeLoadMoreComments: () => void) {
  const scrollRef = useAnimatedRef<Animated.ScrollView>();
  const scrollY = useSharedValue(0);
  const onScroll = useAnimatedScrollHandler(({ contentOffset, contentSize, layoutMeasurement }) => {
    scrollY.set(contentOffset.y);
    const remaining = contentSize.height - contentOffset.y - layoutMeasurement.height;
    if (remaining < LOAD_AHEAD) scheduleOnRN(maybeLoadMoreComments);
  });

  const { height: windowHeight } = useWindowDimensions();
  const keyboard = useKeyboardInset();
  const paddingBottom = Math.max(bottomInset, keyboard > 0 ? keyboard + KEYBOARD_GAP : 0);
  const top = useScreenTopInset();
  const bottom = windowHeight - paddingBottom;
  const [composer, setComposer] = useState<{ view: View } | null>(null);

  // To the composer rather than the page's end: a reply is written in the middle of the list.
  useEffect(() => {
    if (!composer) return;
    const reveal = () =>
      composer.view.measureInWindow((_x, y, _width, height) => {
        const covered = y + height - bottom;
        if (covered > 0)
          scrollRef.current?.scrollTo({ y: scrollY.get() + covered, animated: true });
      });
    const frame = requestAnimationFrame(reveal);
    const timer = setTimeout(reveal, SETTLED_MS);
    return () => {
      cancelAnimationFrame(frame);
      clearTimeout(timer);
    };
  }, [composer, bottom, scrollRef, scrollY]);

  /** Brings the end of a thread into view, where the reply is written, but keeps its beginning there. */
  function showThread(thread: View) {
    const reveal = () =>
      thread.measureInWindow((_x, y, _width, height) => {
        const covered = Math.min(y + height - bottom, y - top);
        // The member may have scrolled away from it meanwhile.
        if (covered > 0 && y < bottom)
          scrollRef.current?.scrollTo({ y: scrollY.get() + covered, animated: true });
      });
    setTimeout(reveal, SETTLED_MS);
  }

  return {
    scrollRef,
    scrollY,
    onScroll,
    paddingBottom,
    isKeyboardUp: keyboard > 0,
    // A new object each time, so that the effect also follows a composer that has grown.
    onComposeFocus: (view: View | null) => setComposer(view && { view }),
    onThreadOpen: showThread,
  };
}
