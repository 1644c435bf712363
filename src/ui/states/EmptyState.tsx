import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';

import { Button } from '@/ui/controls/Button';
import { Icon } from '@/ui/Icon';
import type { IconName } from '@/ui/iconName';
import { Text } from '@/ui/Text';
import { type Color, spacing } from '@/ui/theme/theme';

type Props = {
  icon?: IconName;
  iconSize?: number;
  iconColor?: Color;
  title?: string;
  message?: string;
  messageColor?: Color;
  action?: { label: string; onPress: () => void };
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
};

/** Says why there is nothing to show, and what to do about it. */
export function EmptyState(props: Props) {
  const {
    icon,
    iconSize = 40,
    iconColor = 'gray',
    title,
    message,
    messageColor = 'gray',
    action,
    style,
    children,
  } = props;
  return (
    <View style={[styles.column, style]}>
      {icon && <Icon name={icon} size={iconSize} color={iconColor} />}
      <View style={styles.texts}>
        {!!title && (
          <Text variant="section" align="center">
            {title}
          </Text>
        )}
        {!!message && (
          <Text color={messageColor} align="center" style={styles.message}>
            {message}
          </Text>
        )}
      </View>
      {action && <Button pill style={styles.action} {...action} />}
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  column: { alignItems: 'center', gap: spacing.lg, paddingHorizontal: 28, paddingTop: 72 },
  texts: { gap: 6 },
  message: { lineHeight: 21 },
  action: { minHeight: 44, paddingHorizontal: spacing.xl },
});
