import Ionicons from '@expo/vector-icons/Ionicons';
import { useNavigation, useRoute } from '@react-navigation/native';
import type { PropsWithChildren } from 'react';
import { ScrollView, StyleSheet, Text } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { ARROW_BACK } from '@/i18n/directionIcons';
import { useTranslation } from '@/i18n/useTranslation';
import { PressableScale } from '@/ui/PressableScale';
import { radius, spacing, type ThemePalette, typography } from '@/ui/theme';
import { useTheme } from '@/ui/ThemeProvider';
import { useStyles } from '@/ui/useStyles';

/** Stands in for a screen that is still to come: its route's name and a way back. */
export function PlainScreen({ children }: PropsWithChildren) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const styles = useStyles(getStyles);
  const insets = useSafeAreaInsets();
  const navigation = useNavigation();
  const route = useRoute();
  const canGoBack = (navigation.getState()?.index ?? 0) > 0;

  return (
    <ScrollView contentContainerStyle={[styles.page, { paddingTop: insets.top + spacing.lg }]}>
      {canGoBack && (
        <PressableScale
          accessibilityRole="button"
          accessibilityLabel={t('common.back')}
          onPress={() => navigation.goBack()}
          style={styles.back}
        >
          <Ionicons name={ARROW_BACK} size={20} color={colors.ink} />
        </PressableScale>
      )}
      <Text style={styles.name} accessibilityRole="header">
        {route.name}
      </Text>
      {children}
    </ScrollView>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    page: { flexGrow: 1, gap: spacing.lg, padding: spacing.lg, paddingBottom: 120 },
    back: {
      width: 44,
      height: 44,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: radius.pill,
      backgroundColor: colors.card,
    },
    name: { ...typography.title, color: colors.ink },
  });
