import { View, type ViewProps } from 'react-native';

import { useTheme } from '@/ui/theme/ThemeProvider';

import { useKeyboardInset, useScreenTopInset } from './insets';

type Props = ViewProps & {
  /** Lets the content start under the status bar, as a hero image does. */
  edgeToEdge?: boolean;
  /** For a page that makes room for the keyboard itself. */
  ignoresKeyboard?: boolean;
};

/**
 * The root of every screen: its background, its top inset and the `main` landmark. While the
 * keyboard is up its content is shorter, and Android scrolls the focused field into view.
 */
export function Screen({
  edgeToEdge = false,
  ignoresKeyboard = false,
  style,
  children,
  ...others
}: Props) {
  const { colors } = useTheme();
  const top = useScreenTopInset();
  const keyboard = useKeyboardInset();
  return (
    <View
      role="main"
      {...others}
      style={[{ flex: 1, backgroundColor: colors.bg, paddingTop: edgeToEdge ? 0 : top }, style]}
    >
      {children}
      {/* Not as padding, which would also shrink pictures sized in percent. */}
      {keyboard > 0 && !ignoresKeyboard && <View style={{ height: keyboard }} />}
    </View>
  );
}
