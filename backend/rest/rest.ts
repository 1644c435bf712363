import { parseAddress } from './address.ts';
import { call } from './call.ts';
import { change } from './change.ts';
import type { Context } from './context.ts';
import { RestError, toRestError, unsupported } from './errors.ts';
import { readWishes } from './preferHeader.ts';
import { read } from './read.ts';
import { findRelation } from './relations.ts';
import { readSchema, type Schema } from './schema.ts';
import type { Caller, Database } from '../database/database.ts';

/** The query interface: what the client library asks of tables and functions. */
export function createRest(database: Database) {
  let schema: Promise<Schema> | undefined;
  return {
    /** Answers a request to /rest/v1/<table> or /rest/v1/rpc/<function>. */
    async handle(request: Request, caller: Caller): Promise<Response> {
      try {
        schema ??= readSchema(database);
        return await answer(request, { database, schema: await schema, caller });
      } catch (error) {
        throw toRestError(error, caller.role);
      }
    },
  };
}

async function answer(request: Request, context: Context): Promise<Response> {
  const { pathname, searchParams } = new URL(request.url);
  const [first = '', second, ...others] = pathname.replace(/^\/rest\/v1\/?/, '').split('/');
  const profile = request.headers.get('accept-profile') ?? request.headers.get('content-profile');
  if (profile && profile !== 'public') {
    throw new RestError(406, 'PGRST106', 'The schema must be one of the following: public');
  }
  const wishes = readWishes(request.headers);
  if (first === 'rpc' && second && others.length === 0) {
    if (searchParams.size > 0) throw unsupported('Parameters in the address of a function are');
    return call(context, request, second, wishes);
  }
  if (second !== undefined) throw new RestError(404, 'PGRST125', 'Invalid path specified');
  const relation = findRelation(context.schema, first);
  const address = parseAddress(searchParams);
  const isRead = request.method === 'GET' || request.method === 'HEAD';
  return (isRead ? read : change)(context, request, relation, address, wishes);
}
