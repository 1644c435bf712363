import { withTimeout } from '@/core/async/timeout';
import { supabase } from '@/core/backend/supabase';
import { createInFlight, createMemoryCache } from '@/core/loading/memoryCache';
import { logWarning } from '@/core/log';
import { settings } from '@/core/settings';
import { HOUR_MS, isExpired, MINUTE_MS } from '@/core/values/calendarDay';
import { isIranBuild } from '@/i18n/locales';

/** The language of catalogue texts, independent of the app's language. */
export const TMDB_LANGUAGE = isIranBuild() ? 'fa-IR' : 'en-US';

const primary = TMDB_LANGUAGE.split('-')[0];
/** Languages of pictures; "null" stands for pictures without text. */
export const TMDB_IMAGE_LANGUAGES = primary === 'en' ? 'en,null' : `${primary},en,null`;

const TIMEOUT_MS = 10_000;
const TIMEOUT_TEXT = 'No response from the TMDB proxy. Check your connection.';
const TOKEN_REUSE_MS = MINUTE_MS;

/** Cache lifetimes by path; the first matching pattern wins. */
const LIFETIMES: [RegExp, number][] = [
  [/^\/search\//, MINUTE_MS / 2],
  [/^\/(trending|discover)\//, 10 * MINUTE_MS],
  [/\/(popular|top_rated|upcoming|now_playing)\?/, 10 * MINUTE_MS],
  [/^\/(movie|tv)\/\d/, 30 * MINUTE_MS],
  [/^\/(find|person|collection)\//, 6 * HOUR_MS],
];

export function getTmdbCacheTtl(path: string): number {
  const lower = path.toLowerCase();
  return LIFETIMES.find(([test]) => test.test(lower))?.[1] ?? 10 * MINUTE_MS;
}

const responses = createMemoryCache<unknown>({ capacity: 300, lru: true });
const inFlight = createInFlight<unknown>();

let token: { value: string; readAt: number } | undefined;
// A token must not outlive its session, or the next user's requests would be rejected.
supabase.auth.onAuthStateChange(() => {
  token = undefined;
});

async function getAccessToken(): Promise<string> {
  if (token && !isExpired(token.readAt, TOKEN_REUSE_MS)) return token.value;
  const { data } = await supabase.auth.getSession();
  const value = data.session?.access_token;
  if (!value) throw new Error('TMDB request requires a signed-in session.');
  token = { value, readAt: Date.now() };
  return value;
}

async function throwResponseError(response: Response, path: string): Promise<never> {
  const { status } = response;
  const fromTmdb = response.headers.get('x-tmdb-proxy') === '1';
  const body = await response.text().catch(() => '');
  logWarning(
    `[tmdb] ${fromTmdb ? 'TMDB responded' : 'proxy gateway responded'} ${status} for ${path}`,
    body.slice(0, 300),
  );
  if (fromTmdb) throw Object.assign(new Error(`TMDB request failed (${status})`), { status });
  // Without its status, which says nothing about what was asked for.
  throw new Error(`TMDB proxy unreachable (${status}) — is the tmdb-proxy function deployed?`);
}

/** Whether only the title asked for is at fault, as when TMDB has deleted it. */
export const isTitleError = (error: unknown) =>
  [400, 404, 422].includes((error as { status?: number }).status ?? 0);

async function request(path: string, signal: AbortSignal): Promise<unknown> {
  const accessToken = await getAccessToken();
  const response = await fetch(`${settings.backendUrl}/functions/v1/tmdb-proxy`, {
    method: 'POST',
    headers: {
      Authorization: `Bearer ${accessToken}`,
      apikey: settings.backendKey,
      'Content-Type': 'application/json',
      accept: 'application/json',
    },
    body: JSON.stringify({ path }),
    signal,
  });
  if (!response.ok) return throwResponseError(response, path);
  const data: unknown = await response.json();
  responses.set(path, data, getTmdbCacheTtl(path));
  return data;
}

/** Requests a TMDB path with its query. The response is cached and shared: do not mutate it. */
export async function tmdbFetch<Payload>(path: string): Promise<Payload> {
  const cached = responses.get(path);
  if (cached !== undefined) return cached as Payload;
  return inFlight(path, () =>
    withTimeout(TIMEOUT_MS, (signal) => request(path, signal), { message: TIMEOUT_TEXT }),
  ) as Promise<Payload>;
}
