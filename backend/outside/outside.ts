import { anilistService } from './anilist.ts';
import { handleImdb } from './imdb.ts';
import { handlePicture } from './pictures/pictures.ts';
import { handleFilimo, handleMydramalist, handleRatings } from './scores.ts';
import { handleThetvdb } from './thetvdb.ts';
import { tmdbService } from './tmdb/service.ts';
import { tvmazeService } from './tvmaze.ts';
import { handleUpdates } from './updates.ts';
import { handleYoutube, watchPage } from './youtube.ts';
import type { Catalogue } from '../demo/catalogue/catalogue.ts';

type OutsideOptions = {
  catalogue: Catalogue;
  /** With a key, requests outside the demo catalogue go to the real TMDB. */
  tmdbKey?: string;
  /** Refuses clients that ask too often, as the services do. */
  limitsCalls?: boolean;
  now?: () => Date;
};

type Outside = { handle(request: Request): Promise<Response | undefined> };

type Service = (request: Request, url: URL, path: string) => Response | Promise<Response>;

/** Stand-ins for the services outside; a request for anything else is left to the caller. */
export function createOutside(options: OutsideOptions): Outside {
  const { catalogue, limitsCalls, now = () => new Date() } = options;
  const services: [prefix: string, service: Service][] = [
    ['/images', (_request, _url, path) => handlePicture(options, path)],
    ['/outside/tmdb/3', tmdbService(catalogue, now, options.tmdbKey)],
    ['/outside/tvmaze', tvmazeService(catalogue, now, limitsCalls)],
    ['/outside/thetvdb', (request, url, path) => handleThetvdb(catalogue, request, url, path)],
    ['/outside/imdb', (request) => handleImdb(catalogue, request)],
    ['/outside/anilist', anilistService(catalogue, now, limitsCalls)],
    ['/outside/ratings', (_request, _url, path) => handleRatings(catalogue, path)],
    ['/outside/mydramalist', (_request, url) => handleMydramalist(catalogue, url)],
    ['/outside/filimo', (_request, url) => handleFilimo(catalogue, url)],
    ['/outside/youtube/watch', (_request, url) => watchPage(url)],
    ['/outside/youtube/videos', (_request, url) => handleYoutube(catalogue, url)],
    ['/outside/updates/manifest.json', (_request, url) => handleUpdates(url)],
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
        return Response.json({ error: 'The outside service did not respond.' }, { status: 502 });
      }
    },
  };
}
