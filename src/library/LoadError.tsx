import { StyleSheet, Text, View } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import { PressableScale } from '@/ui/PressableScale';
import { spacing, type ThemePalette, typography } from '@/ui/theme';
import { useStyles } from '@/ui/useStyles';

/** Says that the library could not be read; rows held from before stay below it. */
export function LoadError({ onRetry }: { onRetry: () => void }) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  return (
    <View style={styles.line} role="alert">
      <Text style={styles.text}>{t('watchlist.loadError')}</Text>
      <PressableScale onPress={onRetry} hitSlop={10} accessibilityRole="button">
        <Text style={styles.retry}>{t('moviesLibrary.retry')}</Text>
      </PressableScale>
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    line: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: spacing.md,
      paddingHorizontal: spacing.lg,
      paddingBottom: spacing.sm,
    },
    text: { ...typography.caption, flex: 1, fontSize: 12, lineHeight: 17, color: colors.gray },
    retry: { ...typography.caption, fontSize: 12.5, fontWeight: '800', color: colors.primary },
  });
