export function escapeHtml(text: string): string {
  const names: Record<string, string> = {
    '&': 'amp',
    '<': 'lt',
    '>': 'gt',
    '"': 'quot',
    "'": '#39',
  };
  return text.replace(/[&<>"']/g, (sign) => `&${names[sign]};`);
}

/** A plain HTML page. Untrusted text in the body must be escaped by the caller. */
export function page(title: string, body: string, status = 200): Response {
  const html = `<!doctype html>
<html lang="en">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>${escapeHtml(title)} · Vondrel</title>
<style>
  body { max-width: 32rem; margin: 15vh auto; padding: 0 1.5rem; background: #101114; color: #f2f2f4;
    font: 1rem/1.6 system-ui, sans-serif; }
  a { color: inherit; }
  button { display: block; width: 100%; margin: 0.75rem 0; padding: 0.9rem; border: 1px solid #44464d;
    border-radius: 0.75rem; background: none; color: inherit; font: inherit; cursor: pointer; }
  td { padding: 0.3rem 1rem 0.3rem 0; vertical-align: top; }
</style>
<h1>${escapeHtml(title)}</h1>
${body}
</html>`;
  return new Response(html, { status, headers: { 'content-type': 'text/html; charset=utf-8' } });
}

/** Pages of the product's website that the app only links to. */
const WEBSITE = [
  { path: /^\/auth\/callback$/, title: 'New password', query: 'next' },
  { path: /^\/privacy$/, title: 'Privacy' },
  { path: /^\/blog\/[^/]+$/, title: 'News post' },
  { path: /^\/join\/[^/]+$/, title: 'Invitation to a group' },
  { path: /^\/lists$/, title: 'Lists' },
  { path: /^\/lists\/[^/]+$/, title: 'List' },
  { path: /^\/official\/[^/]+$/, title: 'Official list' },
  { path: /^\/collections\/[^/]+$/, title: 'Collection' },
  { path: /^\/entities\/[^/]+$/, title: 'Titles of a studio, network or service' },
];

/** A placeholder if the URL is a website page: this server has no website. */
export function websitePage(url: URL): Response | undefined {
  const found = WEBSITE.find(
    ({ path, query }) => path.test(url.pathname) && (!query || url.searchParams.has(query)),
  );
  if (!found) return undefined;
  return page(
    found.title,
    '<p>This page belongs to the Vondrel website, which is not part of this server.</p><p><a href="/">Open the app</a></p>',
  );
}
