import type { Catalogue } from '../../demo/catalogue/catalogue.ts';

const API = 'https://api.themoviedb.org';
const PICTURES = 'https://image.tmdb.org';
const THUMBNAILS = 'https://i.ytimg.com';

/** The demo's ids are higher than any of TMDB's. */
export const FIRST_INVENTED = 4_000_000;
const FIRST_INVENTED_PERSON = 7_000_000;

/** Whether a path asks for something that only the demo catalogue has. */
export function isInvented(catalogue: Catalogue, path: string, query: URLSearchParams): boolean {
  const [, section, id = ''] = path.split('/');
  const number = Number(id);
  if (section === 'movie') return number >= FIRST_INVENTED && catalogue.film(number) !== undefined;
  if (section === 'tv') return number >= FIRST_INVENTED && catalogue.series(number) !== undefined;
  if (section === 'person') return number >= FIRST_INVENTED_PERSON;
  if (section === 'collection') return number >= FIRST_INVENTED;
  if (section === 'find') return /^(tt9)?[89]\d{6,}$/.test(id);
  const makers = query.get('with_networks') ?? query.get('with_companies');
  return section === 'discover' && Number(makers) >= FIRST_INVENTED;
}

/** Forwards the request to TMDB; the path cannot change the host. */
export function fetchTmdb(path: string, query: URLSearchParams, key: string): Promise<Response> {
  const address = new URL(API);
  address.pathname = `/3${path}`;
  address.search = new URLSearchParams(
    [...query].filter(([name]) => name !== 'api_key'),
  ).toString();
  address.searchParams.set('api_key', key);
  return passOn(address);
}

export function fetchPicture(path: string): Promise<Response> {
  const address = new URL(PICTURES);
  address.pathname = path;
  return passOn(address);
}

export function fetchThumbnail(path: string): Promise<Response> {
  const address = new URL(THUMBNAILS);
  address.pathname = path;
  return passOn(address);
}

/**
 * The response with only its type and cache headers: the others describe the connection to TMDB.
 * The body is read here, so that a broken connection counts as a failed request.
 */
async function passOn(address: URL): Promise<Response> {
  const response = await fetch(address, { signal: AbortSignal.timeout(10_000) });
  const headers = new Headers();
  for (const name of ['content-type', 'cache-control', 'age']) {
    const value = response.headers.get(name);
    if (value) headers.set(name, value);
  }
  return new Response(await response.arrayBuffer(), { status: response.status, headers });
}
