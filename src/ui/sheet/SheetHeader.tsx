import { StyleSheet, View } from 'react-native';

import { CHEVRON_BACK } from '@/i18n/directionIcons';
import { useTranslation } from '@/i18n/useTranslation';
import { IconButton } from '@/ui/controls/IconButton';
import { Icon } from '@/ui/Icon';
import type { IconName } from '@/ui/iconName';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';

type Props = {
  title: string;
  /** The most lines that the title may take. */
  numberOfLines?: number;
  icon?: IconName;
  centered?: boolean;
  /** Adds a back button, for a sheet's second step. */
  onBack?: () => void;
  /** Adds a close button. */
  onClose?: () => void;
  closeLabel?: string;
};

/** The title row of a bottom sheet. */
export function SheetHeader(props: Props) {
  const { title, numberOfLines, icon, centered, onBack, onClose, closeLabel } = props;
  const { t } = useTranslation();
  return (
    <View style={styles.header}>
      {onBack ? (
        <IconButton
          icon={CHEVRON_BACK}
          label={t('common.back')}
          size={22}
          iconSize={22}
          onPress={onBack}
        />
      ) : (
        centered && <View style={styles.counterweight} />
      )}
      {icon && <Icon name={icon} />}
      <Text
        variant="section"
        size={18}
        align={centered ? 'center' : 'start'}
        style={styles.title}
        heading={2}
        numberOfLines={numberOfLines}
      >
        {title}
      </Text>
      {onClose && (
        <IconButton
          icon="close"
          label={closeLabel ?? t('sheets.close')}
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
  counterweight: { width: 22 },
});
