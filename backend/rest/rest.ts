import { call } from './call.ts';
import { change } from './change.ts';
import type { Context } from './context.ts';
import { RestError, toRestError, unsupported } from './errors.ts';
import { readPreferences } from './preferences.ts';
import { parseQuery } from './query.ts';
import { read } from './read.ts';
import { findRelation } from './relations.ts';
import { readSchema, type Schema } from './schema.ts';
import type { Caller, Database } from '../database/database.ts';

/** The REST API for tables and functions. */
export function createRest(database: Database) {
  let schema: Promise<Schema> | undefined;
  return {
    /** Handles a request to /rest/v1/<table> or /rest/v1/rpc/<function>. */
    async handle(request: Request, caller: Caller): Promise<Response> {
      try {
        schema ??= readSchema(database);
        return await route(request, { database, schema: await schema, caller });
      } catch (error) {
        throw toRestError(error, caller.role);
      }
    },
  };
}

async function route(request: Request, context: Context): Promise<Response> {
  const { pathname, searchParams } = new URL(request.url);
  const [first = '', second, ...others] = pathname.replace(/^\/rest\/v1\/?/, '').split('/');
  const profile = request.headers.get('accept-profile') ?? request.headers.get('content-profile');
  if (profile && profile !== 'public') {
    throw new RestError(406, 'PGRST106', 'The schema must be one of the following: public');
  }
  const preferences = readPreferences(request.headers);
  if (first === 'rpc' && second && others.length === 0) {
    if (searchParams.size > 0) throw unsupported('Parameters in the URL of a function are');
    return call(context, request, second, preferences);
  }
  if (second !== undefined) throw new RestError(404, 'PGRST125', 'Invalid path specified');
  const relation = findRelation(context.schema, first);
  const query = parseQuery(searchParams);
  const isRead = request.method === 'GET' || request.method === 'HEAD';
  return (isRead ? read : change)(context, request, relation, query, preferences);
}
