import { useAction } from '@/core/writing/useAction';
import { useTranslation } from '@/i18n/useTranslation';
import { showDialog } from '@/platform/dialog';

import { signInWithGoogle } from './googleSignIn';

/** Starts the Google sign-in, one at a time. `before` runs first and may cancel it. */
export function useGoogleSignIn(before?: () => Promise<boolean>): () => Promise<unknown> {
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
  return signIn.run;
}
