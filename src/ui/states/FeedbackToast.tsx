import { useEffect, useEffectEvent, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import { Button } from '@/ui/controls/Button';
import { wasLastPressTouchless } from '@/ui/controls/doubleTap';
import { FADE_FROM } from '@/ui/motion/motion';
import { useBottomInset, useKeyboardInset } from '@/ui/screen/insets';
import { useIsScreenCovered } from '@/ui/screen/screenCover';
import { Text } from '@/ui/Text';
import { radius, spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

type Props = {
  message: string;
  /** Its distance from the lower edge, where no tab bar is in the way. */
  bottom?: number;
  /** Called once the toast has faded out: the screen clears its message there. */
  onHide?: () => void;
  /** Time from the message's arrival to the start of the fade-out. */
  duration?: number;
  actionLabel?: string;
  onAction?: () => void;
  /** A change restarts the timer although the message is the same. */
  restartKey?: unknown;
};

/** Confirms an action at the bottom of the screen (see `useToast`); a new message replaces the old one. */
export function FeedbackToast({
  message,
  bottom,
  onHide,
  duration,
  actionLabel,
  onAction,
  restartKey,
}: Props) {
  const styles = useStyles(getStyles);
  const inset = useBottomInset(16);
  const keyboard = useKeyboardInset();
  // An action must not run out while a celebration keeps it out of reach.
  const isHeld = useIsScreenCovered() && !!actionLabel;
  const shown = useSharedValue(FADE_FROM);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);

  const hide = () => {
    clearTimeout(timer.current);
    const hidden = () => onHide?.();
    shown.set(
      withTiming(0, { duration: 220 }, (finished) => {
        if (finished) scheduleOnRN(hidden);
      }),
    );
  };
  const show = useEffectEvent(() => {
    shown.set(withTiming(1, { duration: 180 }));
    const actionMs = wasLastPressTouchless() ? 20_000 : 3500;
    if (!isHeld) timer.current = setTimeout(hide, duration ?? (actionLabel ? actionMs : 1300));
  });
  useEffect(() => {
    show();
    return () => clearTimeout(timer.current);
  }, [message, restartKey, isHeld]);

  const rise = useAnimatedStyle(() => ({
    opacity: shown.get(),
    transform: [{ translateY: 14 * (1 - shown.get()) }],
  }));
  return (
    <View
      style={[
        styles.place,
        // A browser knows `box-none` only from a style sheet.
        actionLabel ? styles.touchable : styles.untouchable,
        { marginBottom: keyboard + (bottom ?? inset) },
      ]}
    >
      <Animated.View style={[styles.toast, rise]}>
        <Text size={12.5} weight="700" style={styles.message} numberOfLines={2}>
          {message}
        </Text>
        {actionLabel && (
          <>
            <View style={styles.divider} />
            <Button
              variant="link"
              size="small"
              label={actionLabel}
              labelStyle={styles.action}
              onPress={() => {
                onAction?.();
                hide();
              }}
            />
          </>
        )}
      </Animated.View>
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    place: { alignItems: 'center' },
    touchable: { pointerEvents: 'box-none' },
    untouchable: { pointerEvents: 'none' },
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
    message: { flexShrink: 1 },
    divider: { width: 1, height: 16, marginHorizontal: spacing.md, backgroundColor: colors.border },
    action: { letterSpacing: 0.4 },
  });
