import { TIMEOUT_MESSAGE } from '@/core/async/timeout';
import { translate } from '@/i18n/i18n';

/** How browsers, the phone and the backend client word a request that got no response. */
const CONNECTION_FAILURES = [
  /^(Failed to fetch|Load failed|Network request failed)$/,
  /^NetworkError when attempting to fetch/,
  /^(Error: )?fetch failed\b/,
  /^Failed to send a request to the Edge Function$/,
];

/** How the backend client words any failure of an edge function. */
const FUNCTION_FAILURE = 'Edge Function returned a non-2xx status code';

/** The message of anything thrown in its own words, for logs. */
export function rawErrorMessage(error: unknown): string {
  // The backend client starts the message of a failed connection with the error's class.
  return String((error as Error | null)?.message ?? error).replace(/^(Type|Timeout)Error: /, '');
}

/** The message of anything thrown, fit to be shown: a failed connection or server is translated. */
export function errorMessage(error: unknown): string {
  const message = rawErrorMessage(error);
  if (message === TIMEOUT_MESSAGE) return translate('common.requestTimedOut');
  if (message === FUNCTION_FAILURE) return translate('common.serverUnavailable');
  const isConnectionFailure = CONNECTION_FAILURES.some((pattern) => pattern.test(message));
  return isConnectionFailure ? translate('common.connectionFailed') : message;
}
