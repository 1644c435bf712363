import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet, Text, View } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import type { IconName } from '@/ui/iconName';
import { SCALE } from '@/ui/motion';
import { PressableScale } from '@/ui/PressableScale';
import { spacing, type ThemePalette, typography } from '@/ui/theme';
import { useTheme } from '@/ui/ThemeProvider';
import { useStyles } from '@/ui/useStyles';

type Props = {
  title: string;
  icon?: IconName;
  /** With it the header ends in a cross. */
  onClose?: () => void;
};

/** The first line of a bottom sheet. */
export function SheetHeader({ title, icon, onClose }: Props) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const styles = useStyles(getStyles);
  return (
    <View style={styles.header}>
      {icon && <Ionicons name={icon} size={20} color={colors.ink} />}
      <Text style={styles.title} accessibilityRole="header">
        {title}
      </Text>
      {onClose && (
        <PressableScale
          accessibilityRole="button"
          accessibilityLabel={t('sheets.close')}
          scaleTo={SCALE.pressIcon}
          hitSlop={11}
          onPress={onClose}
        >
          <Ionicons name="close" size={22} color={colors.ink} />
        </PressableScale>
      )}
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    header: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: spacing.sm,
      paddingHorizontal: spacing.lg + spacing.xs,
      paddingBottom: spacing.sm,
    },
    title: { ...typography.section, flex: 1, fontSize: 18, color: colors.ink },
  });
