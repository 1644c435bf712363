import type { Catalogue } from '../../demo/catalogue/catalogue.ts';

const API = 'https://api.themoviedb.org';
const PICTURES = 'https://image.tmdb.org';
const THUMBNAILS = 'https://i.ytimg.com';

/** The demo's own ids lie above all that TMDB has given out. */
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

/** Sends the request on to TMDB itself; whatever the path holds, the host stays the same. */
export function askTmdb(path: string, query: URLSearchParams, key: string): Promise<Response> {
  const address = new URL(API);
  address.pathname = `/3${path}`;
  address.search = new URLSearchParams(
    [...query].filter(([name]) => name !== 'api_key'),
  ).toString();
  address.searchParams.set('api_key', key);
  return passOn(address);
}

export function askForPicture(path: string): Promise<Response> {
  const address = new URL(PICTURES);
  address.pathname = path;
  return passOn(address);
}

export function askForThumbnail(path: string): Promise<Response> {
  const address = new URL(THUMBNAILS);
  address.pathname = path;
  return passOn(address);
}

/**
 * The answer with its type and age alone: the other headers speak of the connection to TMDB. Read to
 * its end here, where a connection that breaks still counts as no answer.
 */
async function passOn(address: URL): Promise<Response> {
  const answer = await fetch(address, { signal: AbortSignal.timeout(10_000) });
  const headers = new Headers();
  for (const name of ['content-type', 'cache-control']) {
    const value = answer.headers.get(name);
    if (value) headers.set(name, value);
  }
  return new Response(await answer.arrayBuffer(), { status: answer.status, headers });
}
