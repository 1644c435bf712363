import { type PropsWithChildren, useEffect, useRef } from 'react';
import {
  ActivityIndicator,
  type GestureResponderEvent,
  type RefreshControlProps,
  StyleSheet,
  View,
} from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';

const SIZE = 40;
/** How far the spinner comes down while refreshing, and how far it must be pulled to start. */
const REST = 64;
const FARTHEST = 96;

/**
 * Pull to refresh for the browser, where react-native-web's control does nothing. A scroll view puts
 * itself inside as the only child.
 */
export function PullToRefresh({
  refreshing,
  onRefresh,
  tintColor,
  progressBackgroundColor,
  progressViewOffset = 0,
  title,
  style,
  children,
}: PropsWithChildren<RefreshControlProps>) {
  const distance = useSharedValue(0);
  const start = useRef<{ x: number; y: number } | null>(null);

  useEffect(() => {
    distance.set(withTiming(refreshing ? REST : 0));
  }, [refreshing, distance]);

  const begin = (event: GestureResponderEvent) => {
    const scroller = (event.currentTarget as unknown as HTMLElement).firstElementChild;
    const touched = event.target as unknown as HTMLElement;
    if (!scroller || refreshing || !isAtTop(touched, scroller)) return;
    start.current = touchOf(event);
    // Once the touched element is replaced, such as by loaded content, the events no longer reach the view.
    touched.addEventListener('touchend', end, { once: true });
  };
  const move = (event: GestureResponderEvent) => {
    const now = touchOf(event);
    if (!start.current || !now) return;
    const down = now.y - start.current.y;
    if (distance.get() === 0 && Math.abs(now.x - start.current.x) > down) start.current = null;
    else distance.set(Math.min(FARTHEST, Math.max(0, down / 2)));
  };
  const end = () => {
    if (!start.current) return;
    start.current = null;
    if (distance.get() >= REST) onRefresh?.();
    distance.set(withTiming(0));
  };

  const place = useAnimatedStyle(() => ({
    opacity: Math.min(1, distance.get() / SIZE),
    transform: [{ translateY: distance.get() - SIZE }],
  }));
  return (
    <View
      style={style}
      onTouchStart={begin}
      onTouchMove={move}
      onTouchEnd={end}
      onTouchCancel={end}
    >
      {children}
      <Animated.View
        aria-hidden={!refreshing}
        style={[
          styles.spinner,
          { top: progressViewOffset, backgroundColor: progressBackgroundColor },
          place,
        ]}
      >
        {/* A hidden spinner that animates would keep the browser repainting. */}
        <ActivityIndicator
          size="small"
          color={tintColor}
          aria-label={title}
          animating={refreshing}
          hidesWhenStopped={false}
        />
      </Animated.View>
    </View>
  );
}

/**
 * Whether neither the scroller nor a list inside it can scroll back at the touched place. False in a sheet:
 * React passes its touches on to the page that has opened it.
 */
function isAtTop(touched: Element, scroller: Element): boolean {
  for (let element: Element | null = touched; element; element = element.parentElement) {
    if (element.scrollTop > 0) return false;
    if (element === scroller) return true;
  }
  return false;
}

function touchOf({ nativeEvent }: GestureResponderEvent) {
  const touch = nativeEvent.touches[0];
  return touch ? { x: touch.pageX, y: touch.pageY } : null;
}

const styles = StyleSheet.create({
  spinner: {
    position: 'absolute',
    alignSelf: 'center',
    width: SIZE,
    height: SIZE,
    borderRadius: SIZE / 2,
    alignItems: 'center',
    justifyContent: 'center',
    boxShadow: '0 2px 8px rgba(0,0,0,0.3)',
    pointerEvents: 'none',
  },
});
