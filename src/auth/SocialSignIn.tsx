import { useTranslation } from '@/i18n/useTranslation';

import { AuthDivider } from './AuthDivider';
import { SocialButton } from './SocialButton';

/** The other ways in. Signing in with Apple is not offered yet: its button does nothing. */
export function SocialSignIn({ onGoogle }: { onGoogle: () => void }) {
  const { t } = useTranslation();
  return (
    <>
      <AuthDivider label={t('login.orContinueWith')} />
      <SocialButton provider="apple" label={t('login.continueWithApple')} />
      <SocialButton provider="google" label={t('login.continueWithGoogle')} onPress={onGoogle} />
    </>
  );
}
