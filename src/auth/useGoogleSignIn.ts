import { useRef } from 'react';

import { errorMessage } from '@/core/errorMessage';
import { useTranslation } from '@/i18n/useTranslation';
import { showDialog } from '@/platform/dialog';

import { signInWithGoogle } from './googleSignIn';

/** Starts the Google sign-in, one at a time; `before` may refuse it or do what must come first. */
export function useGoogleSignIn(before?: () => Promise<boolean>): () => Promise<void> {
  const { t } = useTranslation();
  const running = useRef(false);

  return async () => {
    if (running.current) return;
    running.current = true;
    try {
      if (!before || (await before())) await signInWithGoogle();
    } catch (error) {
      showDialog(t('login.errors.googleSignInFailed'), errorMessage(error));
    } finally {
      running.current = false;
    }
  };
}
