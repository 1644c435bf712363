import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { readStoredSession } from '@/core/storedSession';
import { useTranslation } from '@/i18n/useTranslation';
import { PressableScale } from '@/ui/PressableScale';
import { radius, spacing, type ThemePalette, typography } from '@/ui/theme';
import { useStyles } from '@/ui/useStyles';
import { VondrelLogo } from '@/ui/VondrelLogo';

import { completeOnboarding } from './onboardingStatus';

const WELCOME = { en: 'Welcome to Vondrel', fa: 'به وندرل خوش آمدید' };

/** The first run of a new member: one page that leads into the app. */
export function OnboardingNavigator({ onDone }: { onDone: () => void }) {
  const { t, language } = useTranslation();
  const styles = useStyles(getStyles);
  const [leaving, setLeaving] = useState(false);

  async function finish() {
    setLeaving(true);
    const session = await readStoredSession();
    await completeOnboarding(session?.user.id).catch(() => {});
    onDone();
  }

  return (
    <View style={styles.page}>
      <VondrelLogo size={88} />
      <Text style={styles.title} accessibilityRole="header">
        {WELCOME[language]}
      </Text>
      <PressableScale
        accessibilityRole="button"
        disabled={leaving}
        onPress={finish}
        style={styles.button}
      >
        <Text style={styles.label}>{t('login.continue')}</Text>
      </PressableScale>
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    page: {
      flex: 1,
      alignItems: 'center',
      justifyContent: 'center',
      gap: spacing.xl,
      padding: spacing.xl,
      backgroundColor: colors.bg,
    },
    title: { ...typography.title, color: colors.ink },
    button: {
      minWidth: 220,
      minHeight: 52,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: radius.md,
      backgroundColor: colors.primary,
    },
    label: { ...typography.section, color: colors.onPrimary },
  });
