import { Switch, type SwitchProps } from 'react-native';

import { useTheme } from '@/ui/theme/ThemeProvider';

type Props = Pick<SwitchProps, 'value' | 'onValueChange' | 'disabled' | 'accessibilityLabel'>;

// react-native-web has a separate colour prop for the thumb when on.
const thumb: object = { thumbColor: '#FFFFFF', activeThumbColor: '#FFFFFF' };

/** The platform's switch in the app's colours. */
export function ThemedSwitch(props: Props) {
  const { colors } = useTheme();
  return (
    <Switch {...props} {...thumb} trackColor={{ false: colors.border, true: colors.primary }} />
  );
}
