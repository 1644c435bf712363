/*
 * Anchors its children in a panel at the bottom of the window and keeps that panel above the
 * keyboard and below the top inset. The backdrop comes before the sheet in the tree, so the sheet
 * is drawn over it and takes the touches on its own area.
 */
import type { ReactNode } from 'react';
import { Pressable, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useKeyboardInset } from '@/ui/insets';
import type { ThemePalette } from '@/ui/theme';
import { useStyles } from '@/ui/useStyles';

type Props = {
  label: string;
  /**
   * Called here only by a tap on the backdrop, which is no stop for screen readers or the tab key;
   * a way to close for them has to come with the children.
   */
  onClose: () => void;
  /** The dim over the scrim, 0 to 1. */
  dim: number;
  /** The most that the sheet may take of the screen's height, 0 to 1. */
  share: number;
  cornerRadius: number;
  children: ReactNode;
};

/** A sheet at the bottom over a dimmed screen; a tap beside it closes it. */
export function FeedbackSheetFrame({ label, onClose, dim, share, cornerRadius, children }: Props) {
  const styles = useStyles(getStyles);
  const { height } = useWindowDimensions();
  const insets = useSafeAreaInsets();
  const keyboard = useKeyboardInset();
  // The smaller limit wins. With a height of 800, a share of 0.9 and a top inset of 50, the sheet
  // may take 720 of the 750 available; a keyboard of 300 leaves 450, and the bottom margin lifts
  // the sheet by those 300.
  return (
    <View style={styles.root} accessibilityViewIsModal aria-modal role="dialog" aria-label={label}>
      <Pressable
        style={[styles.backdrop, { backgroundColor: `rgba(0,0,0,${dim})` }]}
        onPress={onClose}
        accessible={false}
        tabIndex={-1}
      />
      <View
        style={[
          styles.sheet,
          {
            maxHeight: Math.min(height * share, height - keyboard - insets.top),
            marginBottom: keyboard,
            borderTopLeftRadius: cornerRadius,
            borderTopRightRadius: cornerRadius,
          },
        ]}
      >
        <View style={styles.handle} />
        {children}
      </View>
    </View>
  );
}

/**
 * The backdrop's dim adds to the root's 0.72: a `dim` of 0.5 lets through half of the remaining
 * 0.28, so the screen behind is 86% black.
 */
const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    root: { flex: 1, justifyContent: 'flex-end', backgroundColor: 'rgba(0,0,0,0.72)' },
    backdrop: { ...StyleSheet.absoluteFill },
    sheet: {
      width: '100%',
      maxWidth: 560,
      alignSelf: 'center',
      overflow: 'hidden',
      borderWidth: 1,
      borderBottomWidth: 0,
      borderColor: colors.border,
      backgroundColor: colors.bg,
    },
    handle: {
      width: 36,
      height: 4,
      alignSelf: 'center',
      marginVertical: 10,
      borderRadius: 2,
      backgroundColor: colors.border,
    },
  });
