import { TimeoutError, withTimeout } from '@/core/async/timeout';
import { supabase } from '@/core/backend/supabase';
import { settings } from '@/core/settings';
import { recordOf, textOrNull } from '@/core/values/jsonValues';

const TIMEOUTS_MS = { ask: 45_000, picks: 25_000, identity: 25_000 };

type Body = Record<string, unknown>;

type AiResponse =
  | { failure: 'auth' | 'timeout' | 'unreachable' }
  | { failure?: undefined; ok: boolean; status: number; body: Body };

async function readAccessToken(): Promise<string | undefined> {
  const current = await supabase.auth.getSession().catch(() => null);
  return current?.data.session?.access_token;
}

/** Posts to the product's AI service. The body is read whatever the status. Never rejects. */
export async function postToAi(
  endpoint: keyof typeof TIMEOUTS_MS,
  request: Body,
): Promise<AiResponse> {
  const token = await readAccessToken();
  if (!token) return { failure: 'auth' };
  try {
    return await withTimeout(TIMEOUTS_MS[endpoint], async (signal) => {
      const response = await fetch(`${settings.productWebOrigin}/api/ai/${endpoint}`, {
        method: 'POST',
        headers: { 'Content-Type': 'application/json', Authorization: `Bearer ${token}` },
        body: JSON.stringify(request),
        signal,
      });
      const body = recordOf(await response.json().catch(() => null));
      return { ok: response.ok, status: response.status, body };
    });
  } catch (error) {
    return { failure: error instanceof TimeoutError ? 'timeout' : 'unreachable' };
  }
}

/** For picks and identity: an error status fails the request, and so does an `error` in the body. */
export async function requestAi(
  endpoint: 'picks' | 'identity',
  request: Body,
): Promise<{ body: Body; error?: string }> {
  const response = await postToAi(endpoint, request);
  if (response.failure) return { body: {}, error: response.failure };
  const { ok, status, body } = response;
  if (ok && !body.error) return { body };
  return { body: {}, error: textOrNull(body.error) || `HTTP ${status}` };
}
