import { isAuthRetryableFetchError } from '@supabase/supabase-js';

import { translate } from '@/i18n/i18n';

type AuthResponse = { error: Error | null };

/** The error of an auth request, whether the client returns the error or throws it. */
export async function failureOf(request: Promise<AuthResponse>): Promise<Error | null> {
  const { error } = await request.catch((thrown: Error) => ({ error: thrown }));
  // The client's message for a server error is "{}".
  const isServerError = isAuthRetryableFetchError(error) && error.status >= 500;
  return isServerError ? new Error(translate('common.serverUnavailable')) : error;
}
