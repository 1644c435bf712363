import { useState } from 'react';
import { StyleSheet, Text } from 'react-native';

import { settings } from '@/core/settings';
import { supabase } from '@/core/supabase';
import { useI18nLayout } from '@/i18n/useI18nLayout';
import { useTranslation } from '@/i18n/useTranslation';
import { showDialog } from '@/platform/dialog';
import { PressableScale } from '@/ui/PressableScale';
import { darkColors, typography } from '@/ui/theme';

const REDIRECT = `${settings.productWebOrigin}/auth/callback?next=${encodeURIComponent('/reset-password')}`;

/** Has a link mailed with which a new password is set in the browser. */
export function PasswordResetLink({ email }: { email: string }) {
  const { t } = useTranslation();
  const { alignEnd } = useI18nLayout();
  const [sending, setSending] = useState(false);

  async function reset() {
    const address = email.trim();
    if (!address) {
      showDialog(t('login.errors.resetTitle'), t('login.errors.resetEnterEmail'));
      return;
    }
    if (sending) return;
    setSending(true);
    const { error } = await supabase.auth
      .resetPasswordForEmail(address, { redirectTo: REDIRECT })
      .finally(() => setSending(false));
    if (error) showDialog(t('login.errors.resetFailed'), error.message);
    else showDialog(t('login.errors.checkInbox'), t('login.errors.resetSent', { email: address }));
  }

  return (
    <PressableScale
      onPress={reset}
      hitSlop={8}
      accessibilityRole="button"
      style={[styles.link, { alignSelf: alignEnd }, sending && styles.sending]}
    >
      <Text style={styles.text}>
        {t(sending ? 'login.sendingResetLink' : 'login.forgotPassword')}
      </Text>
    </PressableScale>
  );
}

const styles = StyleSheet.create({
  link: { marginTop: -4, marginBottom: 18, paddingVertical: 6 },
  sending: { opacity: 0.6 },
  text: { ...typography.body, color: darkColors.primary, fontWeight: '700' },
});
