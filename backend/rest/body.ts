import { RestError } from './errors.ts';

const MOST_BYTES = 10 * 1024 * 1024;

export type Values = Record<string, unknown>;

/** The JSON that came with a request: an object, or a list of them. */
export async function readBody(request: Request): Promise<Values | Values[]> {
  const announced = Number(request.headers.get('content-length') ?? 0);
  const text = announced > MOST_BYTES ? null : await request.text();
  if (text === null || text.length > MOST_BYTES) {
    throw new RestError(413, 'PGRST102', 'The body is larger than 10 MB');
  }
  const body = parse(text);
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
