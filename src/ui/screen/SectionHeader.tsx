import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, type TextStyle, View, type ViewStyle } from 'react-native';

import { Button } from '@/ui/controls/Button';
import { Icon } from '@/ui/Icon';
import type { IconName } from '@/ui/iconName';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';

type Props = {
  title: string;
  subtitle?: string | null;
  icon?: IconName;
  /** A link at the end of the row, such as "See all". */
  action?: { label: string; onPress: () => void };
  style?: StyleProp<ViewStyle>;
  titleStyle?: StyleProp<TextStyle>;
  /** Anything else for the end of the row. */
  children?: ReactNode;
};

/** The heading of a part of a screen. It has no side padding of its own. */
export function SectionHeader({
  title,
  subtitle,
  icon,
  action,
  style,
  titleStyle,
  children,
}: Props) {
  return (
    <View style={[styles.row, style]}>
      {icon && <Icon name={icon} size={18} color="primary" />}
      <View style={styles.texts}>
        <Text variant="section" heading={2} style={titleStyle}>
          {title}
        </Text>
        {!!subtitle && (
          <Text variant="caption" color="gray">
            {subtitle}
          </Text>
        )}
      </View>
      {children}
      {action && <Button variant="link" size="small" accessibilityHint={title} {...action} />}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm, marginBottom: spacing.md },
  texts: { flex: 1, gap: 2 },
});
