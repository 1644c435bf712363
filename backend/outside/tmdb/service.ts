import { fetchTmdb, FIRST_INVENTED, isInvented } from './realTmdb.ts';
import { handleTmdb } from './tmdb.ts';
import type { Catalogue } from '../../demo/catalogue/catalogue.ts';

const NOT_FOUND = {
  success: false,
  status_code: 34,
  status_message: 'The resource you requested could not be found.',
};

/** TMDB refuses requests above its rate limit; here, every other one for these titles. */
const LIMITED = /^\/(movie|tv)\/8000777$/;
const TOO_MANY = {
  success: false,
  status_code: 25,
  status_message: 'Your request count (41) is over the allowed limit of (40).',
};

/** How many seconds an answer may be kept. The lists of what is trending change often. */
const freshness = (path: string) => (path.startsWith('/trending/') ? 600 : 28_800);

type Results = { results: { id: number }[]; total_results?: number };

/** TMDB's API over the demo catalogue; with a key, combined with the real one. */
export function tmdbService(catalogue: Catalogue, now: () => Date, key?: string) {
  const own = (path: string, query: URLSearchParams) =>
    handleTmdb(catalogue, path, query, now()) || undefined;
  let limitedRequests = 0;
  return async (_request: Request, { searchParams }: URL, path: string): Promise<Response> => {
    if (!key || isInvented(catalogue, path, searchParams)) {
      if (LIMITED.test(path) && limitedRequests++ % 2 === 0) {
        return Response.json(TOO_MANY, { status: 429, headers: { 'retry-after': '1' } });
      }
      const body = own(path, searchParams);
      const headers = { 'cache-control': `public, max-age=${freshness(path)}` };
      return body ? Response.json(body, { headers }) : Response.json(NOT_FOUND, { status: 404 });
    }
    const real = await fetchTmdb(path, searchParams, key);
    const isFirstSearch = path.startsWith('/search/') && (searchParams.get('page') ?? '1') === '1';
    if (!isFirstSearch || !real.ok) return real;
    // Demo titles are listed before TMDB's, so that both can be found.
    const found = (await real.json()) as Results;
    const invented = (own(path, searchParams) as Results | undefined)?.results ?? [];
    const ahead = invented.filter(({ id }) => id >= FIRST_INVENTED);
    return Response.json({ ...found, results: [...ahead, ...found.results] });
  };
}
