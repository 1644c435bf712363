import type { IncomingMessage, RequestListener, ServerResponse } from 'node:http';

import { openToAllOrigins } from './cors.ts';
import { Refusal, refusalResponse } from './refusal.ts';

/** Far above what the app sends: 500 library rows, or a photo. */
const LARGEST_BODY = 10 * 1024 * 1024;

type Handler = (request: Request) => Promise<Response>;

/** Lets a handler of web-standard requests answer those of Node's server. */
export function listener(handle: Handler): RequestListener {
  return (incoming, outgoing) => {
    serve(handle, incoming, outgoing).catch((error) => {
      // An answer can still break off while it is read; that ends this request and no other.
      console.error(`[server] ${incoming.method} ${incoming.url}`, error);
      outgoing.destroy();
    });
  };
}

async function serve(
  handle: Handler,
  incoming: IncomingMessage,
  outgoing: ServerResponse,
): Promise<void> {
  const response = await webRequest(incoming).then(handle, (refusal: Refusal) =>
    refusalResponse(incoming.url ?? '/', refusal),
  );
  const body = Buffer.from(await response.arrayBuffer());
  for (const [name, value] of Object.entries(openToAllOrigins)) outgoing.setHeader(name, value);
  response.headers.forEach((value, name) => outgoing.setHeader(name, value));
  if (response.status !== 204 && response.status !== 304)
    outgoing.setHeader('content-length', body.length);
  outgoing.writeHead(response.status);
  outgoing.end(incoming.method === 'HEAD' ? undefined : body);
}

async function webRequest(incoming: IncomingMessage): Promise<Request> {
  const body = await readBody(incoming);
  const headers = new Headers();
  for (const [name, value] of Object.entries(incoming.headers)) {
    if (typeof value === 'string') headers.set(name, value);
  }
  const withBody = incoming.method !== 'GET' && incoming.method !== 'HEAD';
  try {
    return new Request(`http://${incoming.headers.host ?? 'localhost'}${incoming.url}`, {
      method: incoming.method,
      headers,
      body: withBody ? body : undefined,
    });
  } catch {
    throw new Refusal(400, 'bad_request', 'The request cannot be read');
  }
}

/** Reads a too large body to its end without keeping it: a client still sending would miss the answer. */
async function readBody(incoming: IncomingMessage): Promise<Buffer<ArrayBuffer>> {
  const parts: Buffer[] = [];
  let size = 0;
  for await (const part of incoming as AsyncIterable<Buffer>) {
    size += part.length;
    if (size <= LARGEST_BODY) parts.push(part);
    else parts.length = 0;
  }
  if (size > LARGEST_BODY) {
    throw new Refusal(413, 'body_too_large', 'The request is larger than 10 MB');
  }
  return Buffer.concat(parts);
}
