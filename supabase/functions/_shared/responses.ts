const SHARED_HEADERS = {
  'access-control-allow-origin': '*',
  'access-control-expose-headers': 'x-tmdb-proxy',
  'content-type': 'application/json',
};

/** A JSON response. A string body must be JSON already. */
export function jsonResponse(body: unknown, status = 200, headers: Record<string, string> = {}) {
  const text = typeof body === 'string' ? body : JSON.stringify(body);
  return new Response(text, { status, headers: { ...SHARED_HEADERS, ...headers } });
}

/** The response to a CORS preflight request. */
export function preflightResponse(request: Request) {
  const headers = {
    'access-control-allow-origin': '*',
    'access-control-allow-methods': 'POST, OPTIONS',
    'access-control-allow-headers': request.headers.get('access-control-request-headers') ?? '',
    'access-control-max-age': '86400',
  };
  return new Response(null, { status: 204, headers });
}
