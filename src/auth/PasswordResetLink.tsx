import { StyleSheet } from 'react-native';

import { errorMessage } from '@/core/backend/errorMessage';
import { supabase } from '@/core/backend/supabase';
import { settings } from '@/core/settings';
import { useAction } from '@/core/writing/useAction';
import { useI18nLayout } from '@/i18n/useI18nLayout';
import { useTranslation } from '@/i18n/useTranslation';
import { showDialog } from '@/platform/dialog';
import { Button } from '@/ui/controls/Button';

import { failureOf } from './failureOf';

const REDIRECT = `${settings.productWebOrigin}/auth/callback?next=${encodeURIComponent('/reset-password')}`;

/** Requests an e-mail with a link for setting a new password. */
export function PasswordResetLink({ email }: { email: string }) {
  const { t } = useTranslation();
  const { alignEnd } = useI18nLayout();

  async function reset() {
    if (!email) {
      showDialog(t('login.errors.resetTitle'), t('login.errors.resetEnterEmail'));
      return;
    }
    const error = await failureOf(
      supabase.auth.resetPasswordForEmail(email, { redirectTo: REDIRECT }),
    );
    if (error) showDialog(t('login.errors.resetFailed'), errorMessage(error));
    else showDialog(t('login.errors.checkInbox'), t('login.errors.resetSent', { email }));
  }

  const { run: send, isBusy: sending } = useAction(reset);

  return (
    <Button
      variant="link"
      label={t(sending ? 'login.sendingResetLink' : 'login.forgotPassword')}
      onPress={send}
      style={[styles.link, { alignSelf: alignEnd }, sending && styles.sending]}
      labelStyle={styles.label}
    />
  );
}

const styles = StyleSheet.create({
  link: { marginTop: 2, marginBottom: 24 },
  sending: { opacity: 0.6 },
  label: { fontWeight: '700' },
});
