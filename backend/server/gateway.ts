import { checkKey, identify } from './caller.ts';
import { preflightResponse } from './cors.ts';
import type { Data } from './data.ts';
import { HttpError, errorResponse } from './httpError.ts';
import { websitePage } from './pages.ts';
import type { ServerSettings } from './settings.ts';
import { webAppFile } from './webApp.ts';
import { createAuth } from '../auth/auth.ts';
import type { Keys } from '../auth/keys.ts';
import { mailsPage } from '../auth/mails.ts';
import { buildCatalogue } from '../demo/catalogue/catalogue.ts';
import { sampleResponse } from '../demo/imports/sampleFiles.ts';
import { createFunctions } from '../functions/functions.ts';
import { functionVariables } from '../functions/variables.ts';
import { createAiService } from '../outside/ai/aiService.ts';
import { createOutside } from '../outside/outside.ts';
import { createRest } from '../rest/rest.ts';
import { createStorage } from '../storage/storage.ts';

/** Routes a request to its service, and formats every error as the client expects. */
export function createGateway(
  data: Data,
  keys: Keys,
  settings: ServerSettings & { withApp: boolean },
  address: string,
) {
  const { database, files, start } = data;
  const auth = createAuth(database, keys, {
    redirects: settings.redirects,
    // As `supabase/config.toml` has it. Who tries the demo gets in at once.
    confirmsAddresses: !settings.withDemo,
  });
  const rest = createRest(database);
  const storage = createStorage(database, files);
  const functions = createFunctions(functionVariables(address, keys, settings.withDemo));
  const catalogue = buildCatalogue(start);
  const ai = createAiService(database, keys, catalogue);
  const { tmdbKey, limitsCalls } = settings;
  const outside = createOutside({ catalogue, tmdbKey, limitsCalls });

  async function route(request: Request): Promise<Response> {
    const url = new URL(request.url);
    const [, service, path = ''] = /^\/(\w+)\/v1(\/.*)$/.exec(url.pathname) ?? [];
    switch (service) {
      case 'rest':
        return rest.handle(request, identify(request, keys));
      case 'auth':
        // The browser navigates to these two, so it sends no API key.
        if (path !== '/authorize' && path !== '/verify')
          checkKey(request.headers.get('apikey'), keys);
        return auth.handle(request, path);
      case 'storage':
        return storage.handle(request, path, () => identify(request, keys));
      case 'functions':
        identify(request, keys);
        return functions.handle(request, path.slice(1));
    }
    if (url.pathname === '/mail') return mailsPage(database);
    const found =
      (await ai.handle(request)) ??
      (await outside.handle(request)) ??
      sampleResponse(catalogue, url.pathname) ??
      websitePage(url) ??
      (await webAppFile(request, url.pathname, settings.withApp));
    if (found) return found;
    throw new HttpError(404, 'not_found', `There is nothing at ${url.pathname}`);
  }

  return async (request: Request): Promise<Response> => {
    if (request.method === 'OPTIONS') return preflightResponse(request);
    try {
      return await route(request);
    } catch (error) {
      const path = new URL(request.url).pathname;
      if (error instanceof HttpError) return errorResponse(path, error);
      const { code, message, stack } = error as Error & { code?: unknown };
      // PostgreSQL's class of data exceptions, such as a text with a NUL character.
      if (/^22...$/.test(String(code))) {
        return errorResponse(path, new HttpError(400, 'validation_failed', message));
      }
      // The error's other fields may hold a statement's values, which must not be logged.
      console.error(`[server] ${request.method} ${path}`, stack);
      const failure = new HttpError(500, 'unexpected_failure', 'The server failed at this request');
      return errorResponse(path, failure);
    }
  };
}
