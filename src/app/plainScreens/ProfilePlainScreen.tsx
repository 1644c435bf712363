import { useNavigation } from '@react-navigation/native';
import { View } from 'react-native';

import { invalidateAll } from '@/core/epochs';
import { supabase } from '@/core/supabase';
import { setAppLocale } from '@/i18n/i18n';
import { SUPPORTED_LOCALES } from '@/i18n/locales';
import { useTranslation } from '@/i18n/useTranslation';
import { showDialog } from '@/platform/dialog';
import { OptionRow } from '@/ui/OptionRow';
import { useTheme } from '@/ui/ThemeProvider';

import { PlainScreen } from './PlainScreen';

const TEXTS = {
  en: { dark: 'Dark theme', light: 'Light theme', signOut: 'Sign out' },
  fa: { dark: 'پوستهٔ تیره', light: 'پوستهٔ روشن', signOut: 'خروج از حساب' },
};

/** Language, theme and sign-out, until the profile stands here. */
export function ProfilePlainScreen() {
  const { t, language } = useTranslation();
  const { mode, setMode } = useTheme();
  const navigation = useNavigation();
  const texts = TEXTS[language];

  async function signOut() {
    invalidateAll();
    const { error } = await supabase.auth.signOut();
    if (error) showDialog(t('common.error'), error.message);
  }

  return (
    <PlainScreen>
      <OptionRow
        chevron
        label={t('goals.headers.weeklyGoal')}
        onPress={() => navigation.navigate('GoalHome')}
      />
      <View accessibilityRole="radiogroup" accessibilityLabel={t('settings.language.label')}>
        {SUPPORTED_LOCALES.map((locale) => (
          <OptionRow
            accessibilityRole="radio"
            key={locale}
            label={t(`settings.language.${locale}`)}
            selected={locale === language}
            onPress={() => locale !== language && void setAppLocale(locale)}
          />
        ))}
      </View>
      <View accessibilityRole="radiogroup">
        <OptionRow
          accessibilityRole="radio"
          label={texts.dark}
          selected={mode === 'dark'}
          onPress={() => setMode('dark')}
        />
        <OptionRow
          accessibilityRole="radio"
          label={texts.light}
          selected={mode === 'light'}
          onPress={() => setMode('light')}
        />
      </View>
      <OptionRow
        label={t('notifications.title')}
        chevron
        onPress={() => navigation.navigate('NotificationSettings')}
      />
      <OptionRow
        label={t('preferences.title')}
        chevron
        onPress={() => navigation.navigate('Preferences')}
      />
      <OptionRow
        label={t('feedback.title')}
        chevron
        onPress={() => navigation.navigate('MyFeedback')}
      />
      <OptionRow color="danger" label={texts.signOut} onPress={() => void signOut()} />
    </PlainScreen>
  );
}
