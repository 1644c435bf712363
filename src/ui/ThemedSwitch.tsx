import { Switch, type SwitchProps } from 'react-native';

import { useTheme } from './ThemeProvider';

type Props = Pick<SwitchProps, 'value' | 'onValueChange' | 'disabled' | 'accessibilityLabel'>;

// The browser's switch has a colour of its own for the thumb that is on.
const thumb: object = { thumbColor: '#FFFFFF', activeThumbColor: '#FFFFFF' };

/** The platform's switch in the app's colours. */
export function ThemedSwitch(props: Props) {
  const { colors } = useTheme();
  return (
    <Switch {...props} {...thumb} trackColor={{ false: colors.border, true: colors.primary }} />
  );
}
