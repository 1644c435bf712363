import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet, TextInput, View } from 'react-native';

import { useI18nLayout } from '@/i18n/useI18nLayout';
import { useTranslation } from '@/i18n/useTranslation';
import { SCALE } from '@/ui/motion';
import { PressableScale } from '@/ui/PressableScale';
import { radius, spacing, type ThemePalette, typography } from '@/ui/theme';
import { useTheme } from '@/ui/ThemeProvider';
import { useStyles } from '@/ui/useStyles';

import type { SegmentControls } from './useSegmentControls';

const PLACEHOLDERS = {
  waiting: 'watchlist.search.upcoming',
  completed: 'watchlist.search.completed',
  all: 'watchlist.search.library',
} as const;

type Props = { segment: keyof typeof PLACEHOLDERS; controls: SegmentControls };

/** Where the member types what to look for; it stays above the list. */
export function SearchField({ segment, controls }: Props) {
  const { t } = useTranslation();
  const { fieldAlign } = useI18nLayout();
  const { colors } = useTheme();
  const styles = useStyles(getStyles);
  return (
    <View style={styles.field}>
      <Ionicons name="search-outline" size={17} color={colors.gray} />
      <TextInput
        autoFocus
        value={controls.search}
        onChangeText={controls.setSearch}
        placeholder={t(PLACEHOLDERS[segment])}
        placeholderTextColor={colors.gray}
        returnKeyType="search"
        autoCorrect={false}
        style={[styles.input, { textAlign: fieldAlign }]}
      />
      <PressableScale
        onPress={controls.closeSearch}
        hitSlop={10}
        scaleTo={SCALE.pressIcon}
        accessibilityRole="button"
        accessibilityLabel={t('watchlist.header.clearSearch')}
      >
        <Ionicons name="close" size={18} color={colors.gray} />
      </PressableScale>
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    field: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: spacing.sm,
      height: 44,
      marginHorizontal: spacing.lg,
      marginBottom: spacing.sm,
      paddingHorizontal: spacing.md,
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: radius.md,
      backgroundColor: colors.card,
    },
    input: {
      ...typography.body,
      flex: 1,
      minWidth: 0,
      height: '100%',
      fontSize: 15,
      outlineWidth: 0,
      color: colors.ink,
    },
  });
