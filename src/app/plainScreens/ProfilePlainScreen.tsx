import { StyleSheet, Text, View } from 'react-native';

import { invalidateAll } from '@/core/epochs';
import { supabase } from '@/core/supabase';
import { setAppLocale } from '@/i18n/i18n';
import { SUPPORTED_LOCALES } from '@/i18n/locales';
import { useTranslation } from '@/i18n/useTranslation';
import { showDialog } from '@/platform/dialog';
import { PressableScale } from '@/ui/PressableScale';
import { radius, spacing, type ThemePalette, typography } from '@/ui/theme';
import { useTheme } from '@/ui/ThemeProvider';
import { useStyles } from '@/ui/useStyles';

import { PlainScreen } from './PlainScreen';

const TEXTS = {
  en: { dark: 'Dark theme', light: 'Light theme', signOut: 'Sign out' },
  fa: { dark: 'پوستهٔ تیره', light: 'پوستهٔ روشن', signOut: 'خروج از حساب' },
};

/** Language, theme and sign-out, until the profile stands here. */
export function ProfilePlainScreen() {
  const { t, language } = useTranslation();
  const { mode, setMode } = useTheme();
  const texts = TEXTS[language];

  async function signOut() {
    invalidateAll();
    const { error } = await supabase.auth.signOut();
    if (error) showDialog(t('common.error'), error.message);
  }

  return (
    <PlainScreen>
      <View accessibilityRole="radiogroup" accessibilityLabel={t('settings.language.label')}>
        {SUPPORTED_LOCALES.map((locale) => (
          <Choice
            key={locale}
            label={t(`settings.language.${locale}`)}
            chosen={locale === language}
            onPress={() => locale !== language && void setAppLocale(locale)}
          />
        ))}
      </View>
      <View accessibilityRole="radiogroup">
        <Choice label={texts.dark} chosen={mode === 'dark'} onPress={() => setMode('dark')} />
        <Choice label={texts.light} chosen={mode === 'light'} onPress={() => setMode('light')} />
      </View>
      <Choice label={texts.signOut} onPress={() => void signOut()} />
    </PlainScreen>
  );
}

type ChoiceProps = { label: string; chosen?: boolean; onPress: () => void };

function Choice({ label, chosen, onPress }: ChoiceProps) {
  const styles = useStyles(getStyles);
  return (
    <PressableScale
      accessibilityRole={chosen === undefined ? 'button' : 'radio'}
      accessibilityState={{ checked: chosen }}
      onPress={onPress}
      style={styles.choice}
    >
      <Text style={[styles.label, chosen && styles.chosen]}>{label}</Text>
    </PressableScale>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    choice: {
      minHeight: 48,
      justifyContent: 'center',
      paddingHorizontal: spacing.lg,
      marginBottom: spacing.sm,
      borderRadius: radius.md,
      backgroundColor: colors.card,
    },
    label: { ...typography.body, color: colors.ink },
    chosen: { color: colors.primary, fontWeight: '800' },
  });
