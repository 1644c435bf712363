import { readBody, type Values } from './body.ts';
import type { Context } from './context.ts';
import { RestError, unsupported } from './errors.ts';
import type { Preferences } from './preferences.ts';
import { checkSingle, onlyItem, valueResponse } from './responses.ts';
import type { Procedure, Schema } from './schema.ts';
import { SqlBuilder, quote } from './sql.ts';
import { runAsCaller } from '../database/statement.ts';

/** Handles a call of a database function. */
export async function call(
  { database, schema, caller }: Context,
  request: Request,
  name: string,
  preferences: Preferences,
): Promise<Response> {
  if (request.method !== 'POST') throw unsupported(`Calling a function with ${request.method} is`);
  if (preferences.count) throw unsupported('Counting the rows of a function is');
  const values = await readBody(request);
  if (Array.isArray(values)) throw unsupported('A list of arguments is');
  const procedure = findProcedure(schema, name, Object.keys(values));
  const builder = new SqlBuilder();
  const statement = { text: callSql(builder, procedure, values), values: builder.values };
  const single = preferences.single && procedure.returns === 'rows';
  const accept = single ? ([rows]: unknown[]) => rows === '1' : undefined;
  const [rows, json = null] = await runAsCaller(database, caller, statement, accept);
  if (procedure.returns === 'nothing') return valueResponse(null);
  if (single) checkSingle(Number(rows));
  return valueResponse(single && json ? onlyItem(json) : (json ?? 'null'));
}

/** The function of this name that takes these arguments; only those with a default may be missing. */
function findProcedure(schema: Schema, name: string, given: string[]): Procedure {
  const procedure = schema.procedures.get(name);
  const names = procedure?.parameters.map((parameter) => parameter.name) ?? [];
  const required = procedure?.parameters.filter((parameter) => !parameter.optional) ?? [];
  const fits =
    given.every((argument) => names.includes(argument)) &&
    required.every((parameter) => given.includes(parameter.name));
  if (procedure && fits) return procedure;
  const signature =
    given.length > 0 ? `public.${name}(${given.join(', ')})` : `public.${name} without parameters`;
  const message = `Could not find the function ${signature} in the schema cache`;
  const hint = procedure ? `It takes (${names.join(', ')})` : null;
  throw new RestError(404, 'PGRST202', message, null, hint);
}

/** The call as a select of one row: the row count and the result as JSON. */
function callSql(builder: SqlBuilder, procedure: Procedure, values: Values): string {
  const given = procedure.parameters.filter(({ name }) => Object.hasOwn(values, name));
  const list = given.map(({ name }) => `${quote(name)} => sent.${quote(name)}`).join(', ');
  const types = given.map(({ name, type }) => `${quote(name)} ${type}`).join(', ');
  const sent = types
    ? `json_to_record(${builder.bind(JSON.stringify(values))}) as sent (${types})`
    : '(select) as sent';
  const called = `public.${quote(procedure.name)}(${list})`;
  if (procedure.returns === 'rows') {
    return `select count(*), coalesce(json_agg(result.*), '[]')::text
      from ${sent}, lateral ${called} result`;
  }
  return `select 1, ${procedure.returns === 'nothing' ? called : `to_json(${called})`}::text from ${sent}`;
}
