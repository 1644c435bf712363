import { type ReactNode, useState } from 'react';
import {
  Platform,
  Pressable,
  type StyleProp,
  StyleSheet,
  useWindowDimensions,
  View,
  type ViewStyle,
} from 'react-native';
import Animated, { type AnimatedStyle } from 'react-native-reanimated';

import { isExpired } from '@/core/values/calendarDay';
import { DOUBLE_TAP_MS } from '@/platform/doubleTapTime';
import { useKeyboardInset } from '@/ui/screen/insets';
import { radius, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

type Props = {
  /** Called when the screen above the sheet is tapped. */
  onClose: () => void;
  /** Offers the tap outside the sheet to screen readers under this name. */
  backdropLabel?: string;
  /** How dark the screen behind gets, 0 to 1. */
  dim?: number;
  /** The most that the sheet may take of the screen's height, 0 to 1. */
  share?: number;
  cornerRadius?: number;
  grabberWidth?: number;
  style?: StyleProp<AnimatedStyle<ViewStyle>>;
  children: ReactNode;
};

/** The frame of every bottom sheet: a panel with a grabber at the lower edge of a dimmed screen. */
export function SheetFrame({
  onClose,
  backdropLabel,
  dim = 0.55,
  share = 0.9,
  cornerRadius = radius.lg,
  grabberWidth = 38,
  style,
  children,
}: Props) {
  const styles = useStyles(getStyles);
  const { height } = useWindowDimensions();
  const keyboard = useKeyboardInset();
  const [openedAt] = useState(Date.now);

  return (
    <View style={styles.root}>
      <Pressable
        style={[styles.backdrop, { backgroundColor: `rgba(0,0,0,${dim})` }]}
        onPress={() => {
          // A double tap on what opened the sheet ends on the backdrop.
          if (isExpired(openedAt, DOUBLE_TAP_MS)) onClose();
        }}
        accessible={!!backdropLabel}
        role={backdropLabel ? 'button' : undefined}
        aria-label={backdropLabel}
        // TalkBack clicks only what is a tab stop. It taps the middle of anything else: here, the sheet.
        tabIndex={backdropLabel && Platform.OS !== 'web' ? 0 : -1}
      />
      <Animated.View
        style={[
          styles.sheet,
          {
            // An open keyboard must not push the sheet's top off the screen.
            maxHeight: Math.min(height * share, (height - keyboard) * 0.95),
            marginBottom: keyboard,
            borderTopLeftRadius: cornerRadius,
            borderTopRightRadius: cornerRadius,
          },
          style,
        ]}
      >
        <View style={[styles.grabber, { width: grabberWidth }]} />
        {children}
      </Animated.View>
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    root: { flex: 1, justifyContent: 'flex-end' },
    backdrop: { ...StyleSheet.absoluteFill },
    sheet: {
      width: '100%',
      maxWidth: 560,
      alignSelf: 'center',
      overflow: 'hidden',
      borderWidth: StyleSheet.hairlineWidth,
      borderBottomWidth: 0,
      borderColor: colors.border,
      backgroundColor: colors.bg,
      // Sets it off from a screen that isn't dimmed.
      boxShadow: '0 -6px 24px rgba(0,0,0,0.25)',
    },
    grabber: {
      height: 4,
      alignSelf: 'center',
      marginVertical: 10,
      borderRadius: 2,
      backgroundColor: colors.border,
    },
  });
