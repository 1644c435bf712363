import {
  type PropsWithChildren,
  type ReactNode,
  useEffect,
  useEffectEvent,
  useId,
  useSyncExternalStore,
} from 'react';
import { StyleSheet } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';

import { createStore } from '@/core/async/store';
import { successPulse } from '@/platform/haptics';
import { EASING, FADE_FROM } from '@/ui/motion/motion';
import { useCoverScreen } from '@/ui/screen/screenCover';
import { FadeModal } from '@/ui/sheet/FadeModal';
import { TapShield } from '@/ui/sheet/TapShield';
import { spacing } from '@/ui/theme/theme';

import { useMustRewardsWait } from './rewardsWait';

export const FADE_OUT_MS = 160;
/** Longer than the fade, so that the second half of a double tap does not reach the screen below. */
const CLOSING_MS = 350;

type Props = {
  label: string;
  backdropColor: string;
  /** Called by the back button and Escape. */
  onClose: () => void;
  /** Fades the modal out; `onClosed` follows. */
  isClosing: boolean;
  onClosed: () => void;
  children: ReactNode;
};

/** The celebrations that want to show, the one on screen first. */
const line = createStore<{ ids: string[] }>({ ids: [] });

/** Mounts a celebration once those that came before it are gone, and no prompt or sheet is open. */
export function CelebrationTurn({ children }: PropsWithChildren) {
  const id = useId();
  const mustWait = useMustRewardsWait();
  useEffect(() => {
    if (mustWait) return;
    line.set({ ids: [...line.get().ids, id] });
    return () => line.set({ ids: line.get().ids.filter((other) => other !== id) });
  }, [id, mustWait]);
  const isFirst = useSyncExternalStore(line.subscribe, () => line.get().ids[0] === id);
  return isFirst ? children : null;
}

/** Covers the whole app while it is mounted, with its children in the centre. */
export function CelebrationModal(props: Props) {
  const { label, backdropColor, onClose, isClosing, onClosed, children } = props;
  useCoverScreen();
  const opacity = useSharedValue(1);
  const fade = useAnimatedStyle(() => ({ opacity: opacity.get() }));
  const finish = useEffectEvent(onClosed);
  useEffect(() => {
    if (!isClosing) return;
    opacity.set(withTiming(0, { duration: FADE_OUT_MS }));
    const timer = setTimeout(() => finish(), CLOSING_MS);
    return () => clearTimeout(timer);
  }, [isClosing, opacity]);

  return (
    <FadeModal visible isCelebration label={label} onClose={onClose}>
      <Animated.View style={[styles.backdrop, { backgroundColor: backdropColor }, fade]}>
        {children}
      </Animated.View>
      {isClosing && <TapShield />}
    </FadeModal>
  );
}

/** A card's entrance on mount: it grows and fades in, with a haptic pulse. */
export function useCardEntrance(fromScale: number, growMs: number, fadeMs: number) {
  const scale = useSharedValue(fromScale);
  const opacity = useSharedValue(FADE_FROM);
  useEffect(() => {
    scale.set(withTiming(1, { duration: growMs, easing: EASING.enter }));
    opacity.set(withTiming(1, { duration: fadeMs }));
    successPulse();
  }, [scale, opacity, growMs, fadeMs]);
  const style = useAnimatedStyle(() => ({
    opacity: opacity.get(),
    transform: [{ scale: scale.get() }],
  }));
  return { style, opacity };
}

const styles = StyleSheet.create({
  backdrop: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: spacing.xl },
});
