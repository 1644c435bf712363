import { useAction } from '@/core/writing/useAction';
import { useTranslation } from '@/i18n/useTranslation';
import { showAuthSession } from '@/platform/authSession';
import { showDialog } from '@/platform/dialog';

import { signInWithGoogle } from './googleSignIn';

/**
 * Starts the Google sign-in, one at a time. `before` runs first and may cancel it. It may not wait for
 * a response, or Safari would refuse to open the window.
 */
export function useGoogleSignIn(before?: () => Promise<boolean>): () => void {
  const { t } = useTranslation();
  const signIn = useAction(
    async () => {
      if (!before || (await before())) await signInWithGoogle();
    },
    {
      tag: '[auth] Google sign-in failed:',
      onError: (message) => showDialog(t('login.errors.googleSignInFailed'), message),
    },
  );
  return () => {
    // Another sign-in screen may have opened it.
    if (!showAuthSession()) void signIn.run();
  };
}
