import { StyleSheet, Text, View } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import { PressableScale } from '@/ui/PressableScale';
import { spacing, type ThemePalette, typography } from '@/ui/theme';
import { useStyles } from '@/ui/useStyles';

type Props = {
  onRetry: () => void;
  /** There are no rows from before, so it takes their place. */
  isWhole?: boolean;
};

/** Says that the library could not be read; rows held from before stay below it. */
export function LoadError({ onRetry, isWhole = false }: Props) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  return (
    <View style={isWhole ? styles.whole : styles.line} role="alert">
      <Text style={[styles.text, isWhole ? styles.centred : styles.beside]}>
        {t('watchlist.loadError')}
      </Text>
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
    whole: { alignItems: 'center', gap: spacing.lg, paddingHorizontal: 40, paddingTop: 120 },
    text: { ...typography.body, fontSize: 12.5, lineHeight: 18, color: colors.gray },
    beside: { flex: 1 },
    centred: { fontSize: 13.5, lineHeight: 21, textAlign: 'center' },
    retry: { ...typography.caption, fontSize: 12.5, fontWeight: '800', color: colors.primary },
  });
