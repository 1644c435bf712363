import { View, type ViewProps } from 'react-native';

import { useScreenTopInset } from './insets';
import { useTheme } from './ThemeProvider';

type Props = ViewProps & {
  /** Lets the content start under the status bar, as a hero image does. */
  edgeToEdge?: boolean;
};

/** The root of every screen: its background, its top inset and the `main` landmark. */
export function Screen({ edgeToEdge = false, style, ...others }: Props) {
  const { colors } = useTheme();
  const top = useScreenTopInset();
  return (
    <View
      role="main"
      {...others}
      style={[{ flex: 1, backgroundColor: colors.bg, paddingTop: edgeToEdge ? 0 : top }, style]}
    />
  );
}
