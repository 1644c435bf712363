import Ionicons from '@expo/vector-icons/Ionicons';
import { type StyleProp, StyleSheet, Text, type ViewStyle } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import { PressableScale } from '@/ui/PressableScale';
import { radius, type ThemePalette, typography } from '@/ui/theme';
import { useTheme } from '@/ui/ThemeProvider';
import { useStyles } from '@/ui/useStyles';

type Props = { label: string; onPress: () => void; style?: StyleProp<ViewStyle> };

/** Names the category that the library is narrowed to and opens the sheet that changes it. */
export function ShowCatalogFilterTrigger({ label, onPress, style }: Props) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const styles = useStyles(getStyles);

  return (
    <PressableScale
      onPress={onPress}
      hitSlop={8}
      accessibilityRole="button"
      accessibilityLabel={t('watchlist.catalogFilter.trigger', { label })}
      accessibilityHint={t('watchlist.catalogFilter.hint')}
      style={[styles.pill, style]}
    >
      <Text style={styles.label} numberOfLines={1}>
        {label}
      </Text>
      <Ionicons name="chevron-down" size={13} color={colors.gray} />
    </PressableScale>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    pill: {
      flexDirection: 'row',
      alignItems: 'center',
      alignSelf: 'flex-start',
      gap: 4,
      maxWidth: 120,
      minHeight: 32,
      paddingHorizontal: 12,
      borderWidth: StyleSheet.hairlineWidth,
      borderColor: colors.border,
      borderRadius: radius.pill,
      backgroundColor: colors.cardAlt,
    },
    label: { ...typography.caption, flexShrink: 1, fontSize: 12.5, color: colors.ink },
  });
