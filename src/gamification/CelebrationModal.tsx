import { type ReactNode, useEffect } from 'react';
import { Modal, Platform, StyleSheet, View } from 'react-native';
import { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';

import { successPulse } from '@/platform/haptics';
import { LayoutDirectionRoot } from '@/platform/LayoutDirectionRoot';
import { useEscape } from '@/platform/useEscape';
import { EASING } from '@/ui/motion';
import { useCoverScreen } from '@/ui/screenCover';
import { spacing } from '@/ui/theme';

type Props = {
  label: string;
  backdropColor: string;
  /** Called by the back button and Escape. */
  onClose: () => void;
  children: ReactNode;
};

/** Covers the whole app while it is mounted, with its children in the centre. */
export function CelebrationModal({ label, backdropColor, onClose, children }: Props) {
  useEscape(onClose);
  useCoverScreen();
  return (
    <Modal
      transparent
      animationType="fade"
      statusBarTranslucent
      navigationBarTranslucent
      onRequestClose={Platform.OS === 'web' ? undefined : onClose}
      aria-label={label}
    >
      <LayoutDirectionRoot>
        <View style={[styles.backdrop, { backgroundColor: backdropColor }]}>{children}</View>
      </LayoutDirectionRoot>
    </Modal>
  );
}

/** A card's entrance on mount: it grows and fades in, with a haptic pulse. */
export function useCardEntrance(fromScale: number, growMs: number, fadeMs: number) {
  const scale = useSharedValue(fromScale);
  const opacity = useSharedValue(0);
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
