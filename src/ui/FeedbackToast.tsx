import { useEffect, useRef } from 'react';
import { StyleSheet, Text, TouchableOpacity, View } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { scheduleOnRN } from 'react-native-worklets';

import { HitSlopArea } from '@/platform/HitSlopArea';

import { useTabBarInset } from './insets';
import { useTabBarScrollContext } from './tabBar/TabBarScrollProvider';
import { radius, spacing, type ThemePalette } from './theme';
import { useStyles } from './useStyles';

type Props = {
  message: string;
  /** Called once the toast has faded out: the screen clears its message there. */
  onHide?: () => void;
  /** Time from the message's arrival to the start of the fade-out. */
  duration?: number;
  actionLabel?: string;
  onAction?: () => void;
};

const ACTION_SLOP = { top: 10, bottom: 10, left: 6, right: 10 };

/** Confirms an action at the bottom of the screen; a new message takes the place of the old one. */
export function FeedbackToast({ message, onHide, duration, actionLabel, onAction }: Props) {
  const styles = useStyles(getStyles);
  const bottom = useToastInset();
  const shown = useSharedValue(0);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const latest = useRef({ onHide, wait: 0 });
  useEffect(() => {
    latest.current = { onHide, wait: duration ?? (actionLabel ? 3500 : 1300) };
  });

  const hide = () => {
    clearTimeout(timer.current);
    const hidden = () => latest.current.onHide?.();
    shown.set(
      withTiming(0, { duration: 220 }, (finished) => {
        if (finished) scheduleOnRN(hidden);
      }),
    );
  };
  useEffect(() => {
    shown.set(withTiming(1, { duration: 180 }));
    timer.current = setTimeout(hide, latest.current.wait);
    return () => clearTimeout(timer.current);
    // Only another text starts the toast anew.
    // eslint-disable-next-line react-hooks/exhaustive-deps
  }, [message]);

  const rise = useAnimatedStyle(() => ({
    opacity: shown.get(),
    transform: [{ translateY: 14 * (1 - shown.get()) }],
  }));
  return (
    <View style={[styles.place, { bottom, pointerEvents: actionLabel ? 'box-none' : 'none' }]}>
      <Animated.View style={[styles.toast, rise]} aria-live="polite">
        <Text style={styles.message} numberOfLines={1}>
          {message}
        </Text>
        {actionLabel && (
          <>
            <View style={styles.divider} />
            <TouchableOpacity
              accessibilityRole="button"
              hitSlop={ACTION_SLOP}
              onPress={() => {
                onAction?.();
                hide();
              }}
            >
              <HitSlopArea hitSlop={ACTION_SLOP} />
              <Text style={styles.action}>{actionLabel}</Text>
            </TouchableOpacity>
          </>
        )}
      </Animated.View>
    </View>
  );
}

/** On a tab's screens the floating tab bar would cover the toast and its action. */
function useToastInset(): number {
  const { bottom } = useSafeAreaInsets();
  const aboveTabBar = useTabBarInset(16);
  return useTabBarScrollContext() ? aboveTabBar : bottom + 24;
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    place: { position: 'absolute', left: 0, right: 0, alignItems: 'center' },
    toast: {
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'center',
      maxWidth: '92%',
      paddingHorizontal: spacing.lg,
      paddingVertical: 10,
      borderRadius: radius.pill,
      borderWidth: 1,
      borderColor: colors.border,
      backgroundColor: colors.card,
      boxShadow: '0 4px 12px rgba(0,0,0,0.35)',
      elevation: 6,
    },
    message: { flexShrink: 1, color: colors.ink, fontSize: 12.5, fontWeight: '700' },
    divider: { width: 1, height: 16, marginHorizontal: spacing.md, backgroundColor: colors.border },
    action: { color: colors.primary, fontSize: 12.5, fontWeight: '800', letterSpacing: 0.4 },
  });
