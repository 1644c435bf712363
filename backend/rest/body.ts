import { RestError } from './errors.ts';

export type Values = Record<string, unknown>;

/** The request's JSON body: an object, or a list of them. */
export async function readBody(request: Request): Promise<Values | Values[]> {
  const body = parse(await request.text());
  const isObject = (value: unknown) =>
    typeof value === 'object' && value !== null && !Array.isArray(value);
  if (Array.isArray(body) ? body.every(isObject) : isObject(body)) return body as Values | Values[];
  throw new RestError(400, 'PGRST102', 'The body must be a JSON object or a list of objects');
}

function parse(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    throw new RestError(400, 'PGRST102', 'Empty or invalid json');
  }
}
