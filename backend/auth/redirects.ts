/**
 * Whether a sign-in may lead to the address: only to the app itself, which then holds the code. The
 * query is free, the rest has to fit exactly.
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

/** The address with the parameters added to its query. */
export function withParameters(target: string, parameters: Record<string, string>): string {
  const url = new URL(target);
  for (const [name, value] of Object.entries(parameters)) url.searchParams.set(name, value);
  return url.toString();
}
