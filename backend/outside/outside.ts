import { answerAnilist } from './anilist.ts';
import { answerImdb } from './imdb.ts';
import { answerPicture } from './pictures/pictures.ts';
import { answerFilimo, answerMydramalist, answerRatings } from './scores.ts';
import { answerThetvdb } from './thetvdb.ts';
import { tmdbService } from './tmdb/service.ts';
import { answerTvmaze } from './tvmaze.ts';
import { answerUpdates } from './updates.ts';
import type { Catalogue } from '../demo/catalogue/catalogue.ts';

type OutsideOptions = {
  catalogue: Catalogue;
  /** With a key the real TMDB answers whatever the demo catalogue did not invent. */
  tmdbKey?: string;
  now?: () => Date;
};

type Outside = { handle(request: Request): Promise<Response | undefined> };

type Service = (request: Request, url: URL, path: string) => Response | Promise<Response>;

/** Stand-ins for the services outside; a request for anything else is left to the caller. */
export function createOutside(options: OutsideOptions): Outside {
  const { catalogue, now = () => new Date() } = options;
  const services: [prefix: string, service: Service][] = [
    ['/images', (_request, _url, path) => answerPicture(options, path)],
    ['/outside/tmdb/3', tmdbService(catalogue, now, options.tmdbKey)],
    ['/outside/tvmaze', (_request, url, path) => answerTvmaze(catalogue, url, path, now())],
    ['/outside/thetvdb', (request, url, path) => answerThetvdb(catalogue, request, url, path)],
    ['/outside/imdb', (request) => answerImdb(catalogue, request)],
    ['/outside/anilist', (request) => answerAnilist(catalogue, request)],
    ['/outside/ratings', (_request, _url, path) => answerRatings(catalogue, path)],
    ['/outside/mydramalist', (_request, url) => answerMydramalist(catalogue, url)],
    ['/outside/filimo', (_request, url) => answerFilimo(catalogue, url)],
    ['/outside/updates/manifest.json', (_request, url) => answerUpdates(url)],
  ];
  return {
    async handle(request) {
      const url = new URL(request.url);
      const found = services.find(
        ([prefix]) => url.pathname === prefix || url.pathname.startsWith(`${prefix}/`),
      );
      if (!found) return undefined;
      const [prefix, service] = found;
      try {
        return await service(request, url, url.pathname.slice(prefix.length));
      } catch (error) {
        if (error instanceof SyntaxError)
          return Response.json({ error: 'The body is not JSON.' }, { status: 400 });
        console.warn(`[outside] ${url.pathname}: ${(error as Error).message}`);
        return Response.json({ error: 'The outside service did not answer.' }, { status: 502 });
      }
    },
  };
}
