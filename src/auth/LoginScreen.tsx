import { useNavigation } from '@react-navigation/native';
import { useState } from 'react';

import { errorMessage } from '@/core/backend/errorMessage';
import { supabase } from '@/core/backend/supabase';
import { useAction } from '@/core/writing/useAction';
import { useTranslation } from '@/i18n/useTranslation';
import { showDialog } from '@/platform/dialog';

import { AuthButton } from './AuthButton';
import { AuthForm } from './AuthForm';
import { CredentialFields } from './CredentialFields';
import { failureOf } from './failureOf';
import { PasswordResetLink } from './PasswordResetLink';
import { SocialSignIn } from './SocialSignIn';
import { useGoogleSignIn } from './useGoogleSignIn';

/** Signs a member in; the root changes screens when the client reports the session. */
export function LoginScreen() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const [typedEmail, setEmail] = useState('');
  // Phone keyboards add a blank after a suggestion.
  const email = typedEmail.trim();
  const [password, setPassword] = useState('');
  const signInWithGoogle = useGoogleSignIn();

  async function signIn() {
    if (!email || !password) {
      showDialog(t('login.errors.title'), t('login.errors.missingCredentials'));
      return;
    }
    const error = await failureOf(supabase.auth.signInWithPassword({ email, password }));
    if (error) showDialog(t('login.errors.loginFailed'), errorMessage(error));
  }

  const { run: submit, isBusy: signingIn } = useAction(signIn);

  return (
    <AuthForm
      footer={{
        question: t('login.noAccount'),
        link: t('login.signUp'),
        onPress: () => navigation.navigate('Signup'),
      }}
    >
      <CredentialFields
        email={typedEmail}
        onChangeEmail={setEmail}
        password={password}
        onChangePassword={setPassword}
        passwordPlaceholder={t('login.passwordPlaceholder')}
        onSubmit={submit}
      />
      <PasswordResetLink email={email} />
      <AuthButton
        title={t(signingIn ? 'login.signingIn' : 'login.continue')}
        loading={signingIn}
        onPress={submit}
      />
      <SocialSignIn onGoogle={signInWithGoogle} />
    </AuthForm>
  );
}
