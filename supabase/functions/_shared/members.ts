import { answer, preflightAnswer } from './answers.ts';
import { callerOf } from './backend.ts';

/** Fields as they came; each function checks those that it uses. */
export type Fields = Record<string, unknown>;

/** A handler that lets members alone pass, with a JSON object as the body. */
export function forMembers(work: (body: Fields) => Promise<Response>) {
  return async (request: Request): Promise<Response> => {
    if (request.method === 'OPTIONS') return preflightAnswer(request);
    if (request.method !== 'POST') return answer({ error: 'Only POST is possible.' }, 405);
    try {
      if (!(await callerOf(request))) return answer({ error: 'Please sign in first.' }, 401);
      const body: unknown = await request.json().catch(() => null);
      if (typeof body !== 'object' || body === null) {
        return answer({ error: 'The body must be a JSON object.' }, 400);
      }
      return await work(body as Fields);
    } catch (error) {
      console.error('[functions]', new URL(request.url).pathname, error);
      return answer({ error: 'The source did not answer.' }, 502);
    }
  };
}
