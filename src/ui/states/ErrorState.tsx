import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import { Button } from '@/ui/controls/Button';
import type { IconName } from '@/ui/iconName';
import { Text } from '@/ui/Text';
import { type Color, spacing } from '@/ui/theme/theme';

import { EmptyState } from './EmptyState';
import { LiveRegion } from './LiveRegion';

type Props = {
  message: string;
  title?: string;
  icon?: IconName;
  onRetry?: () => void;
  retryLabel?: string;
  /** One line above content that is still on screen, instead of a block in its place. */
  inline?: boolean;
  /** Gray by default. */
  color?: Color;
  style?: StyleProp<ViewStyle>;
};

/** Says that loading failed and offers to retry. */
export function ErrorState({
  onRetry,
  retryLabel,
  inline,
  color = 'gray',
  style,
  ...texts
}: Props) {
  const { t } = useTranslation();
  const retry = onRetry && (
    <Button
      variant="link"
      size="small"
      label={retryLabel ?? t('common.retry')}
      onPress={() => onRetry()}
    />
  );
  return inline ? (
    <LiveRegion role="alert" style={[styles.line, style]}>
      <Text size={12.5} color={color} style={styles.message}>
        {texts.message}
      </Text>
      {retry}
    </LiveRegion>
  ) : (
    <LiveRegion role="alert">
      <EmptyState {...texts} messageColor={color} style={[styles.block, style]}>
        {retry}
      </EmptyState>
    </LiveRegion>
  );
}

const styles = StyleSheet.create({
  line: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    paddingHorizontal: spacing.lg,
    paddingBottom: spacing.sm,
  },
  message: { flex: 1, lineHeight: 18 },
  block: { paddingBottom: spacing.lg },
});
