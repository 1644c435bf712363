import { PostgrestError } from '@supabase/supabase-js';

import { TIMEOUT_MESSAGE, TimeoutError } from '@/core/async/timeout';
import { rawErrorMessage } from '@/core/log';
import { isRecord } from '@/core/values/jsonValues';
import { ensureI18nSync, translate } from '@/i18n/i18n';

/** How browsers, the phone and the backend client word a request that got no response. */
const CONNECTION_FAILURES = [
  /^(Failed to fetch|Load failed|Network request failed)$/,
  /^NetworkError when attempting to fetch/,
  /^(Error: )?fetch failed\b/,
  /^Failed to send a request to the Edge Function$/,
];

/** How the backend client and the catalogue word a failed edge function, or TMDB's rate limit. */
const SERVER_FAILURE =
  /^(Edge Function returned a non-2xx status code$|TMDB (request failed|proxy unreachable) \((5|429))/;

/** The translated text for a failed connection or server; null for any other failure. */
export function connectionFailure(error: unknown): string | null {
  const message = rawErrorMessage(error);
  if (error instanceof TimeoutError || message === TIMEOUT_MESSAGE)
    return translate('common.requestTimedOut');
  if (SERVER_FAILURE.test(message)) return translate('common.serverUnavailable');
  const isConnectionFailure = CONNECTION_FAILURES.some((pattern) => pattern.test(message));
  return isConnectionFailure ? translate('common.connectionFailed') : null;
}

/** Whether this is the database's answer, as the client throws or returns it. */
function isDatabaseError(error: unknown): error is { code?: unknown } {
  return error instanceof PostgrestError || (isRecord(error) && !(error instanceof Error));
}

/** How the database refuses a row that belongs to something deleted or hidden since, such as a reply. */
const MISSING_TARGET = /violates (foreign key constraint|row-level security policy)/;

/** The code of a refusal that a database function of our own words for the user. */
const WORDED_REFUSAL = 'P0001';

/**
 * The message of anything thrown, fit to be shown. The database words its own refusals in English, so an
 * app in another language replaces them.
 */
export function errorMessage(error: unknown): string {
  if (MISSING_TARGET.test(rawErrorMessage(error))) return translate('common.noLongerAvailable');
  const isForeign =
    ensureI18nSync().language !== 'en' && isDatabaseError(error) && error.code !== WORDED_REFUSAL;
  return (
    connectionFailure(error) ??
    (isForeign ? translate('common.requestFailed') : rawErrorMessage(error))
  );
}
