import { useNavigation } from '@react-navigation/native';
import { AuthApiError } from '@supabase/supabase-js';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { errorMessage } from '@/core/backend/errorMessage';
import { supabase } from '@/core/backend/supabase';
import { useAction } from '@/core/writing/useAction';
import { mayHaveArrived } from '@/core/writing/writeOrConfirm';
import { useTranslation } from '@/i18n/useTranslation';
import { showDialog } from '@/platform/dialog';
import { Text } from '@/ui/Text';

import { AuthButton } from './AuthButton';
import { AuthForm } from './AuthForm';
import { ConsentRow } from './ConsentRow';
import { CredentialFields } from './CredentialFields';
import { failureOf } from './failureOf';
import { setPrivacyConsent } from './privacyConsent';
import { SocialSignIn } from './SocialSignIn';
import { useGoogleSignIn } from './useGoogleSignIn';

const MIN_PASSWORD_LENGTH = 6;
const ALREADY_REGISTERED = 'user_already_exists';

const codeOf = (error: Error) => (error as { code?: string }).code;

/** Creates the account. If the response is lost, signing in tells whether that has happened. */
export async function signUp(credentials: {
  email: string;
  password: string;
}): Promise<Error | null> {
  const request = supabase.auth.signUp(credentials);
  const error = await failureOf(request);
  // A project that confirms addresses makes a user up where one has an account, and sends no mail.
  if (!error && (await request).data.user?.identities?.length === 0) {
    return new AuthApiError('User already registered', 422, ALREADY_REGISTERED);
  }
  if (!error || !mayHaveArrived(error)) return error;
  const refusal = await failureOf(supabase.auth.signInWithPassword(credentials));
  const exists = !refusal || codeOf(refusal) === 'email_not_confirmed';
  return exists ? null : error;
}

/** Creates an account, once the member has agreed to what is stored. */
export function SignupScreen() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const [typedEmail, setEmail] = useState('');
  // Phone keyboards add a blank after a suggestion.
  const email = typedEmail.trim();
  const [password, setPassword] = useState('');
  const [agreed, setAgreed] = useState(false);

  function checkConsent(): boolean {
    if (!agreed) showDialog(t('signup.errors.consentTitle'), t('signup.errors.consentBody'));
    return agreed;
  }

  const openLogin = () => navigation.navigate('Login', undefined, { pop: true });

  async function createAccount() {
    if (!checkConsent()) return;
    if (!email || !password) {
      showDialog(t('signup.errors.title'), t('signup.errors.missingCredentials'));
      return;
    }
    if (password.length < MIN_PASSWORD_LENGTH) {
      showDialog(t('signup.errors.title'), t('signup.errors.passwordTooShort'));
      return;
    }
    const error = await signUp({ email, password });
    if (error && codeOf(error) === ALREADY_REGISTERED) {
      showDialog(t('signup.errors.signupFailed'), t('signup.errors.alreadyRegistered'), [
        { text: t('common.cancel'), style: 'cancel' },
        { text: t('signup.logIn'), onPress: openLogin },
      ]);
      return;
    }
    if (error) {
      showDialog(t('signup.errors.signupFailed'), errorMessage(error));
      return;
    }
    await setPrivacyConsent();
    showDialog(t('signup.errors.signedUpTitle'), t('signup.errors.checkInbox'));
  }

  const { run: submit, isBusy: creating } = useAction(createAccount);
  const signInWithGoogle = useGoogleSignIn(async () => {
    if (!checkConsent()) return false;
    await setPrivacyConsent();
    return true;
  });

  return (
    <AuthForm
      compactLogo
      footer={{
        question: t('signup.hasAccount'),
        link: t('signup.logIn'),
        onPress: openLogin,
      }}
    >
      <Text size={20} weight="800" style={styles.title} heading={1}>
        {t('signup.title')}
      </Text>
      <CredentialFields
        email={typedEmail}
        onChangeEmail={setEmail}
        password={password}
        onChangePassword={setPassword}
        passwordPlaceholder={t('signup.passwordPlaceholder')}
        newPassword
        onSubmit={submit}
      />
      <View style={styles.consent}>
        <ConsentRow checked={agreed} onChange={setAgreed} />
      </View>
      <AuthButton
        title={t(creating ? 'signup.creating' : 'signup.createAccount')}
        loading={creating}
        disabled={!agreed}
        onPress={submit}
      />
      <SocialSignIn onGoogle={signInWithGoogle} />
    </AuthForm>
  );
}

const styles = StyleSheet.create({
  title: { marginBottom: 18 },
  consent: { marginBottom: 18 },
});
