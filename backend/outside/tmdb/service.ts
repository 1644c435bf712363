import { askTmdb, FIRST_INVENTED, isInvented } from './realTmdb.ts';
import { answerTmdb } from './tmdb.ts';
import type { Catalogue } from '../../demo/catalogue/catalogue.ts';

const NOT_FOUND = {
  success: false,
  status_code: 34,
  status_message: 'The resource you requested could not be found.',
};

type Results = { results: { id: number }[]; total_results?: number };

/** TMDB's API over the demo catalogue, with a key beside the real one. */
export function tmdbService(catalogue: Catalogue, now: () => Date, key?: string) {
  const own = (path: string, query: URLSearchParams) =>
    answerTmdb(catalogue, path, query, now()) || undefined;
  return async (_request: Request, { searchParams }: URL, path: string): Promise<Response> => {
    if (!key || isInvented(catalogue, path, searchParams)) {
      const answer = own(path, searchParams);
      return answer ? Response.json(answer) : Response.json(NOT_FOUND, { status: 404 });
    }
    const real = await askTmdb(path, searchParams, key);
    const isFirstSearch = path.startsWith('/search/') && (searchParams.get('page') ?? '1') === '1';
    if (!isFirstSearch || !real.ok) return real;
    // The demo's own titles stand ahead of TMDB's, so that both can be found.
    const found = (await real.json()) as Results;
    const invented = (own(path, searchParams) as Results | undefined)?.results ?? [];
    const ahead = invented.filter(({ id }) => id >= FIRST_INVENTED);
    return Response.json({ ...found, results: [...ahead, ...found.results] });
  };
}
