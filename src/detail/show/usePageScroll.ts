import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { type LayoutChangeEvent, useWindowDimensions } from 'react-native';
import Animated, { useAnimatedRef } from 'react-native-reanimated';

import { focusSection } from '@/platform/focusSection';
import { useScrollY } from '@/ui/motion/useScrollY';
import { useKeyboardInset, useTabBarInset } from '@/ui/screen/insets';

type Section = 'seasons' | 'reviews';

/** The gap above a section that was scrolled to. */
const MARGIN = 12;
/** Time for a new section or a rising keyboard to finish its layout. */
const SETTLED_MS = 300;

/** The scrolling of the full title page: the parallax offset, and scrolling to a section. */
export function usePageScroll() {
  const scrollRef = useAnimatedRef<Animated.ScrollView>();
  const { scrollY, onScroll } = useScrollY();
  const { height } = useWindowDimensions();
  const [minHeight, setMinHeight] = useState(0);
  const places = useRef<Partial<Record<Section, LayoutChangeEvent['nativeEvent']>>>({});
  /** Where to scroll once that section shows; a slow device renders it late. */
  const awaited = useRef<Section>(null);
  const keyboard = useKeyboardInset();
  const bottomInset = Math.max(useTabBarInset(), keyboard);

  const go = (section: Section) => {
    const place = places.current[section];
    awaited.current = place ? null : section;
    if (place)
      scrollRef.current?.scrollTo({ y: Math.max(0, place.layout.y - MARGIN), animated: true });
  };
  const remember = (section: Section) => (event: LayoutChangeEvent) => {
    places.current[section] = event.nativeEvent;
    if (awaited.current === section) go(section);
  };
  const scrollTo = (section: Section) => {
    requestAnimationFrame(() => go(section));
    setTimeout(() => go(section), SETTLED_MS);
  };
  /** For a button that leads to the section. */
  const open = (section: Section) => {
    scrollTo(section);
    setTimeout(() => focusSection(places.current[section]), SETTLED_MS);
  };

  /** Call before shorter content replaces longer content, to keep the scroll position. */
  const holdPlace = () => setMinHeight(scrollY.get() + height);

  const content = { paddingBottom: bottomInset, minHeight };
  return { scrollRef, scrollY, onScroll, content, remember, scrollTo, open, holdPlace };
}

/** Keeps the review that is being written clear of the keyboard. */
export function useReviewInView(isReviewing: boolean, showReviews: () => void): void {
  const keyboard = useKeyboardInset();
  const show = useEffectEvent(showReviews);
  useEffect(() => {
    if (isReviewing && keyboard > 0) show();
  }, [isReviewing, keyboard]);
}
