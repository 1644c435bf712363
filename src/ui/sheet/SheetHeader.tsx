import { StyleSheet, View } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import { Icon } from '@/ui/Icon';
import { IconButton } from '@/ui/IconButton';
import type { IconName } from '@/ui/iconName';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme';

type Props = {
  title: string;
  icon?: IconName;
  /** Adds a close button. */
  onClose?: () => void;
};

/** The title row of a bottom sheet. */
export function SheetHeader({ title, icon, onClose }: Props) {
  const { t } = useTranslation();
  return (
    <View style={styles.header}>
      {icon && <Icon name={icon} />}
      <Text variant="section" size={18} style={styles.title} heading={2}>
        {title}
      </Text>
      {onClose && (
        <IconButton
          icon="close"
          label={t('sheets.close')}
          size={22}
          iconSize={22}
          onPress={onClose}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  header: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    paddingHorizontal: spacing.lg + spacing.xs,
    paddingBottom: spacing.sm,
  },
  title: { flex: 1 },
});
