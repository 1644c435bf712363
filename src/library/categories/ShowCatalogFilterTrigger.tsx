/*
 * Draws a small chip with the category's label and a chevron; what a press opens is up to the
 * parent.
 */
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import { Chip } from '@/ui/controls/Chip';
import { Icon } from '@/ui/Icon';
import { useTextWidth } from '@/ui/largeText';
import type { ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

type Props = { label: string; onPress: () => void; style?: StyleProp<ViewStyle> };

/** Names the category that the library is narrowed to and opens the sheet that changes it. */
export function ShowCatalogFilterTrigger({ label, onPress, style }: Props) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  // Caps the chip's width, so that a long label cannot stretch it.
  const maxWidth = useTextWidth(120);

  // The caller's style comes last in the array, so it can override the pill's own values and the
  // width cap. The accessibility label wraps the visible label in a translated text, since the
  // label alone does not tell what the chip is for.
  return (
    <Chip
      label={label}
      height={32}
      trailing={<Icon name="chevron-down" size={13} color="gray" />}
      onPress={onPress}
      accessibilityLabel={t('watchlist.catalogFilter.trigger', { label })}
      accessibilityHint={t('watchlist.catalogFilter.hint')}
      style={[styles.pill, { maxWidth }, style]}
      labelStyle={styles.label}
    />
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    pill: {
      alignSelf: 'flex-start',
      gap: 4,
      borderWidth: StyleSheet.hairlineWidth,
      backgroundColor: colors.cardAlt,
    },
    label: { fontSize: 12.5, color: colors.ink },
  });
