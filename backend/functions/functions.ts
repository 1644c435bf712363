import { existsSync } from 'node:fs';
import path from 'node:path';
import { pathToFileURL } from 'node:url';

import { WebSocket } from 'ws';

import { HttpError } from '../server/httpError.ts';

type Handler = (request: Request) => Response | Promise<Response>;

const FOLDER = path.join(import.meta.dirname, '../../supabase/functions');

/**
 * Runs the edge functions as a hosted project does, each loaded at its first call. Of Deno's API
 * only `serve` and `env.get` are provided.
 */
export function createFunctions(variables: Record<string, string>) {
  const handlers = new Map<string, Promise<Handler>>();
  let serve: (handler: Handler) => void;
  let loaded: Promise<unknown> = Promise.resolve();
  Object.assign(globalThis, {
    // The client library needs it, and older versions of Node lack it.
    WebSocket: globalThis.WebSocket ?? WebSocket,
    Deno: {
      serve: (handler: Handler) => serve(handler),
      env: { get: (name: string) => process.env[name] || variables[name] },
    },
  });

  /** One at a time: a function registers its handler by calling `serve` while it loads. */
  function load(file: string): Promise<Handler> {
    const handler = loaded.then(async () => {
      const served = new Promise<Handler>((resolve) => (serve = resolve));
      await import(pathToFileURL(file).href);
      return served;
    });
    loaded = handler.catch(() => undefined);
    return handler;
  }

  return {
    async handle(request: Request, name: string): Promise<Response> {
      const file = path.join(FOLDER, name, 'index.ts');
      if (!/^[a-z][a-z0-9-]*$/.test(name) || !existsSync(file)) {
        throw new HttpError(404, 'NOT_FOUND', 'Requested function was not found');
      }
      if (!handlers.has(name)) handlers.set(name, load(file));
      return (await handlers.get(name)!)(request);
    },
  };
}
