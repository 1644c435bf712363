import type { AiCall } from './aiCall.ts';
import { answerQuestion } from './ask.ts';
import { writeIdentity } from './identity.ts';
import { pickTitles } from './picks.ts';
import { readAccessToken } from '../../auth/accessToken.ts';
import type { Keys } from '../../auth/keys.ts';
import type { Database } from '../../database/database.ts';
import type { Catalogue } from '../../demo/catalogue/catalogue.ts';
import { HttpError } from '../../server/httpError.ts';

const ENDPOINTS = new Map<string, (call: AiCall) => Promise<object>>([
  ['/api/ai/ask', answerQuestion],
  ['/api/ai/picks', pickTitles],
  ['/api/ai/identity', writeIdentity],
]);

type AccessRow = { enabled: boolean | null; access: AiCall['access'] & { has_access: boolean } };

/** Stands in for the product's AI service: prepared texts behind real checks of the caller. */
export function createAiService(database: Database, keys: Keys, catalogue: Catalogue) {
  async function serve(request: Request, endpoint: (call: AiCall) => Promise<object>) {
    if (request.method !== 'POST')
      throw new HttpError(405, 'failed', 'Only POST is answered here.');
    const token = request.headers.get('authorization')?.replace(/^Bearer /i, '') ?? '';
    const claims = readAccessToken(token, keys.signing);
    if (typeof claims === 'string')
      throw new HttpError(401, 'not_authenticated', 'Not authenticated.');
    const userId = claims.sub;
    const body = { ...((await request.json().catch(() => null)) as object | null) };

    // One transaction, so that two requests cannot both take the day's last use.
    return database.transaction(async (sql) => {
      const { rows } = await sql.query<AccessRow>(
        `select (select enabled from public.ai_settings), private.ai_access($1) as access,
           set_config('request.jwt.claims', $2, true)`,
        [userId, JSON.stringify(claims)],
      );
      const { enabled, access } = rows[0]!;
      if (!enabled)
        throw new HttpError(503, 'ai_disabled', 'AI features are switched off right now.');
      if (!access.has_access)
        throw new HttpError(403, 'no_access', 'Not available for this account.');
      return endpoint({ sql, catalogue, userId, access, body });
    });
  }

  return {
    /** A request for anything else is left to the caller. */
    async handle(request: Request): Promise<Response | undefined> {
      const endpoint = ENDPOINTS.get(new URL(request.url).pathname);
      if (!endpoint) return undefined;
      try {
        return Response.json(await serve(request, endpoint));
      } catch (error) {
        if (!(error instanceof HttpError)) throw error;
        return Response.json({ code: error.code, error: error.message }, { status: error.status });
      }
    },
  };
}
