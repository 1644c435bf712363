import { existsSync } from 'node:fs';
import { readFile, stat } from 'node:fs/promises';
import path from 'node:path';

import { decodePath } from './decodePath.ts';
import { ROOT } from './fingerprint.ts';
import { page } from './pages.ts';

export const APP_FOLDER = path.join(ROOT, 'dist');

const TYPES: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json',
  '.map': 'application/json',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.gif': 'image/gif',
  '.webp': 'image/webp',
  '.ico': 'image/x-icon',
  '.ttf': 'font/ttf',
  '.woff2': 'font/woff2',
};

/**
 * The built app's file at the path. A path without an extension is a route and gets index.html. Without the
 * app, what lies there is an old build.
 */
export async function webAppFile(
  request: Request,
  pathname: string,
  withApp: boolean,
): Promise<Response | undefined> {
  if (request.method !== 'GET' && request.method !== 'HEAD') return undefined;
  const ending = path.extname(pathname);
  const file = path.join(APP_FOLDER, ending ? decodePath(pathname) : 'index.html');
  if (!file.startsWith(APP_FOLDER + path.sep)) return undefined;
  if (!withApp || !existsSync(file)) return ending ? undefined : noApp();

  const { mtimeMs, size } = await stat(file);
  const tag = `"${Math.round(mtimeMs).toString(36)}-${size.toString(36)}"`;
  // The names of these files change with their content.
  const isLasting = /^\/(_expo\/static|assets)\//.test(pathname);
  const headers = new Headers({
    'cache-control': isLasting ? 'public, max-age=31536000, immutable' : 'no-cache',
    etag: tag,
    vary: 'accept-encoding',
  });
  if (request.headers.get('if-none-match') === tag) {
    return new Response(null, { status: 304, headers });
  }
  headers.set('content-type', TYPES[path.extname(file)] ?? 'application/octet-stream');
  const accepted = request.headers.get('accept-encoding') ?? '';
  for (const [encoding, suffix] of COMPRESSED) {
    if (!accepted.includes(encoding) || !existsSync(file + suffix)) continue;
    headers.set('content-encoding', encoding);
    return new Response(await readFile(file + suffix), { headers });
  }
  return new Response(await readFile(file), { headers });
}

/** Compressed versions written at build time, the smallest first. */
const COMPRESSED = [
  ['br', '.br'],
  ['gzip', '.gz'],
] as const;

function noApp(): Response {
  const text =
    '<code>npm start</code> serves the app here once built, <code>npm run dev</code> at the next port.';
  return page('The app', `<p>The backend runs. ${text}</p>`);
}
