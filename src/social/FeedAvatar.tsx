import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';

import { Avatar } from '@/ui/pictures/Avatar';
import { VondrelLogo } from '@/ui/pictures/VondrelLogo';
import { useTheme } from '@/ui/theme/ThemeProvider';

type Props = { uri: string | null | undefined; size?: number; style?: StyleProp<ViewStyle> };

/** A member's picture, or the logo for a member without one. */
export function FeedAvatar({ uri, size = 36, style }: Props) {
  const { colors } = useTheme();
  return (
    <Avatar
      uri={uri}
      size={size}
      fallback={<VondrelLogo decorative size={Math.round(size * 0.5)} />}
      style={[{ borderWidth: StyleSheet.hairlineWidth, borderColor: colors.border }, style]}
    />
  );
}
