import { useState } from 'react';
import { StyleSheet } from 'react-native';

import { readStoredSession } from '@/core/storedSession';
import { useTranslation } from '@/i18n/useTranslation';
import { Button } from '@/ui/Button';
import { Screen } from '@/ui/Screen';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme';
import { VondrelLogo } from '@/ui/VondrelLogo';

import { completeOnboarding } from './onboardingStatus';

const WELCOME = { en: 'Welcome to Vondrel', fa: 'به وندرل خوش آمدید' };

/** The first run of a new member: one page that leads into the app. */
export function OnboardingNavigator({ onDone }: { onDone: () => void }) {
  const { t, language } = useTranslation();
  const [leaving, setLeaving] = useState(false);

  async function finish() {
    setLeaving(true);
    const session = await readStoredSession();
    await completeOnboarding(session?.user.id).catch(() => {});
    onDone();
  }

  return (
    <Screen edgeToEdge style={styles.page}>
      <VondrelLogo size={88} />
      <Text variant="title" heading={1}>
        {WELCOME[language]}
      </Text>
      <Button
        size="large"
        label={t('login.continue')}
        disabled={leaving}
        onPress={finish}
        style={styles.button}
      />
    </Screen>
  );
}

const styles = StyleSheet.create({
  page: {
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.xl,
    padding: spacing.xl,
  },
  button: { minWidth: 220 },
});
