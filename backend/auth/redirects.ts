/**
 * A sign-in may only redirect to the app itself, because the target receives the code. Everything
 * but the query must match exactly.
 */
export function isAllowedRedirect(target: string, ownPort: string, redirects: string[]): boolean {
  if (!URL.canParse(target)) return false;
  const own = ['localhost', '127.0.0.1', '[::1]'].map(
    (host) => `http://${host}:${ownPort}/auth/callback`,
  );
  const wanted = withoutQuery(target);
  return [...own, ...redirects].some((allowed) => withoutQuery(allowed) === wanted);
}

function withoutQuery(address: string): string {
  const url = new URL(address);
  return `${url.protocol}//${url.host}${url.pathname}`;
}

/** The URL with the parameters added to its query. */
export function withParameters(target: string, parameters: Record<string, string>): string {
  const url = new URL(target);
  for (const [name, value] of Object.entries(parameters)) url.searchParams.set(name, value);
  return url.toString();
}
