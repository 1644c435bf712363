const ALLOWED_HEADERS = [
  'authorization',
  'apikey',
  'content-type',
  'prefer',
  'range',
  'accept-profile',
  'content-profile',
  'x-client-info',
  'x-feedback',
  'x-import',
  'x-upsert',
  'x-retry-count',
  'x-supabase-api-version',
];

/** The response to a CORS preflight request. */
export function preflightResponse(request: Request): Response {
  const asked = request.headers.get('access-control-request-headers');
  return new Response(null, {
    status: 204,
    headers: {
      'access-control-allow-methods': 'GET, HEAD, POST, PUT, PATCH, DELETE, OPTIONS',
      'access-control-allow-headers': asked || ALLOWED_HEADERS.join(', '),
      'access-control-max-age': '86400',
    },
  });
}

/** All that get this far: `checkOrigin` has refused the others. */
export const openToAllOrigins = {
  'access-control-allow-origin': '*',
  'access-control-expose-headers': 'content-range, x-tmdb-proxy',
};
