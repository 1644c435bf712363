import Ionicons from '@expo/vector-icons/Ionicons';
import { type StyleProp, StyleSheet, Text, type ViewStyle } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import { SCALE } from '@/ui/motion';
import { PressableScale } from '@/ui/PressableScale';
import { type ThemePalette, typography } from '@/ui/theme';
import { useTheme } from '@/ui/ThemeProvider';
import { useStyles } from '@/ui/useStyles';

import { type ArrangeDirection, type ArrangeOption, arrangeOptionLabel } from './arrangeOptions';

type Props = {
  option: ArrangeOption;
  dir?: ArrangeDirection | null;
  onPress: () => void;
  style?: StyleProp<ViewStyle>;
};

/** Names how a list is arranged and opens the sheet that changes it. */
export function ArrangeByButton({ option, dir, onPress, style }: Props) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const styles = useStyles(getStyles);

  return (
    <PressableScale
      onPress={onPress}
      hitSlop={8}
      scaleTo={SCALE.pressIcon}
      accessibilityRole="button"
      style={[styles.button, style]}
    >
      <Ionicons name="swap-vertical-outline" size={14} color={colors.gray} />
      <Text style={styles.trigger}>{t('watchlist.arrange.trigger')}</Text>
      <Text style={styles.option} numberOfLines={1}>
        {arrangeOptionLabel(t, option)}
      </Text>
      {dir && (
        <Ionicons
          name={dir === 'asc' ? 'arrow-up' : 'arrow-down'}
          size={13}
          color={colors.primary}
        />
      )}
    </PressableScale>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    button: { flexDirection: 'row', alignItems: 'center', gap: 5, minHeight: 32 },
    trigger: { ...typography.caption, fontSize: 12.5, color: colors.gray },
    option: {
      ...typography.caption,
      flexShrink: 1,
      fontSize: 12.5,
      fontWeight: '800',
      color: colors.ink,
    },
  });
