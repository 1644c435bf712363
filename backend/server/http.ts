import type { IncomingMessage, RequestListener, ServerResponse } from 'node:http';

import { checkOrigin } from './caller.ts';
import { openToAllOrigins } from './cors.ts';
import { HttpError, errorResponse } from './httpError.ts';

/** Far above what the app sends: 500 library rows, or a photo. */
const MAX_BODY_BYTES = 10 * 1024 * 1024;

type Handler = (request: Request) => Promise<Response>;

/** Adapts a handler of web-standard requests to Node's server. */
export function listener(handle: Handler): RequestListener {
  return (incoming, outgoing) => {
    serve(handle, incoming, outgoing).catch((error) => {
      // Reading a response body can still fail; that ends this request only.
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
  const response = await webRequest(incoming).then(handle, (failure: HttpError) =>
    errorResponse(incoming.url ?? '/', failure),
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
  checkOrigin(incoming.headers);
  const body = await readBody(incoming);
  const headers = new Headers();
  for (const [name, value] of Object.entries(incoming.headers)) {
    if (typeof value === 'string') headers.set(name, value);
  }
  const withBody = incoming.method !== 'GET' && incoming.method !== 'HEAD';
  try {
    return new Request(`http://${incoming.headers.host}${incoming.url}`, {
      method: incoming.method,
      headers,
      body: withBody ? body : undefined,
    });
  } catch {
    throw new HttpError(400, 'bad_request', 'The request cannot be read');
  }
}

/** An oversized body is drained and discarded: a client still sending would miss the response. */
async function readBody(incoming: IncomingMessage): Promise<Buffer<ArrayBuffer>> {
  const parts: Buffer[] = [];
  let size = 0;
  for await (const part of incoming as AsyncIterable<Buffer>) {
    size += part.length;
    if (size <= MAX_BODY_BYTES) parts.push(part);
    else parts.length = 0;
  }
  if (size > MAX_BODY_BYTES) {
    throw new HttpError(413, 'body_too_large', 'The request is larger than 10 MB');
  }
  return Buffer.concat(parts);
}
