import { backend, callerOf } from './backend.ts';
import { jsonResponse, preflightResponse } from './responses.ts';

/** The unvalidated body; each function checks the fields that it uses. */
export type Fields = Record<string, unknown>;

/** Wraps a handler: requires a signed-in member and a JSON object as the body. */
export function forMembers(work: (body: Fields, memberId: string) => Promise<Response>) {
  return async (request: Request): Promise<Response> => {
    if (request.method === 'OPTIONS') return preflightResponse(request);
    if (request.method !== 'POST') return jsonResponse({ error: 'Only POST is possible.' }, 405);
    try {
      const memberId = await callerOf(request);
      if (!memberId) return jsonResponse({ error: 'Please sign in first.' }, 401);
      const body: unknown = await request.json().catch(() => null);
      if (typeof body !== 'object' || body === null) {
        return jsonResponse({ error: 'The body must be a JSON object.' }, 400);
      }
      return await work(body as Fields, memberId);
    } catch (error) {
      console.error('[functions]', new URL(request.url).pathname, error);
      return jsonResponse({ error: 'The source did not respond.' }, 502);
    }
  };
}

/** A failure whose message the admin should read. */
export class AdminError extends Error {}

/**
 * Runs the handler named by the body's `action`, for admins only. A refusal has the status 200,
 * because the client library replaces the text of any other by its own.
 */
export function forAdmins(actions: Record<string, (body: Fields) => Promise<object>>) {
  return forMembers(async (body, memberId) => {
    const caller = backend.from('profiles').select('is_admin').eq('id', memberId);
    const { data } = await caller.maybeSingle().throwOnError();
    if (data?.is_admin !== true) return jsonResponse({ error: 'Admin access required.' });
    const [, action] = Object.entries(actions).find(([name]) => name === body.action) ?? [];
    if (!action) return jsonResponse({ error: 'There is no such action.' });
    try {
      return jsonResponse(await action(body));
    } catch (error) {
      if (error instanceof AdminError) return jsonResponse({ error: error.message });
      throw error;
    }
  });
}
