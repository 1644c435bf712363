import { type ReactNode, useEffect } from 'react';
import { BackHandler, Pressable, StyleSheet, useWindowDimensions, View } from 'react-native';

import { useEscape } from '@/platform/useEscape';
import { useKeyboardInset } from '@/ui/insets';
import type { ThemePalette } from '@/ui/theme';
import { useStyles } from '@/ui/useStyles';

type Props = {
  label: string;
  onClose: () => void;
  /** The dim over the scrim, 0 to 1. */
  dim: number;
  /** The most that the sheet may take of the screen's height, 0 to 1. */
  share: number;
  cornerRadius: number;
  children: ReactNode;
};

/** A sheet at the bottom over a dimmed screen; backdrop, back button and Escape close it. */
export function FeedbackSheetFrame({ label, onClose, dim, share, cornerRadius, children }: Props) {
  const styles = useStyles(getStyles);
  const { height } = useWindowDimensions();
  const keyboard = useKeyboardInset();
  useEscape(onClose);

  useEffect(() => {
    const subscription = BackHandler.addEventListener('hardwareBackPress', () => {
      onClose();
      return true;
    });
    return () => subscription.remove();
  }, [onClose]);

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
            maxHeight: height * share,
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

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    root: { flex: 1, justifyContent: 'flex-end', backgroundColor: 'rgba(0,0,0,0.72)' },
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
