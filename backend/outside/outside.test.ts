import { expectWarning } from '@backend/testing/warnings';

import { createOutside } from './outside.ts';
import { buildCatalogue } from '../demo/catalogue/catalogue.ts';

const start = new Date('2026-03-10T09:00:00Z');
const catalogue = buildCatalogue(start);
let clock = start;
const outside = createOutside({ catalogue, now: () => clock });

async function send(path: string, init?: RequestInit) {
  const response = await outside.handle(new Request(`http://localhost${path}`, init));
  return response!;
}
const tmdb = async (path: string) => (await send(`/outside/tmdb/3${path}`)).json();
const post = async (path: string, variables: object) =>
  (await send(path, { method: 'POST', body: JSON.stringify({ query: '', variables }) })).json();

beforeEach(() => {
  clock = start;
});

test.each(['/tv/9000999', '/movie/9000001', '/tv/9000001/season/9', '/tv/upcoming', '/nothing'])(
  '%s is answered as not found',
  async (path) => {
    const response = await send(`/outside/tmdb/3${path}`);
    expect(response.status).toBe(404);
    expect(await response.json()).toMatchObject({ success: false, status_code: 34 });
  },
);

test.each([
  '/movie/popular',
  '/movie/top_rated',
  '/movie/upcoming',
  '/movie/now_playing',
  '/tv/popular',
  '/tv/top_rated',
  '/trending/all/week',
  '/trending/tv/day',
  '/person/popular',
  '/search/movie?query=the',
])('%s has pages without repeats and an empty one after the last', async (path) => {
  const page = (number: number) => tmdb(`${path}${path.includes('?') ? '&' : '?'}page=${number}`);
  const first = await page(1);
  expect(first.total_pages).toBeGreaterThanOrEqual(path.startsWith('/search') ? 2 : 3);
  const pages = await Promise.all(
    Array.from({ length: first.total_pages }, (_, index) => page(index + 1)),
  );
  const keys = pages.flatMap((entry) =>
    entry.results.map((hit: { id: number; media_type?: string }) => `${hit.media_type}-${hit.id}`),
  );
  expect(new Set(keys).size).toBe(first.total_results);
  expect((await page(first.total_pages + 1)).results).toEqual([]);
});

test('discover passes only what fits every filter, sorted as asked', async () => {
  const query = new URLSearchParams({
    with_genres: '18',
    with_watch_providers: '8',
    watch_region: 'US',
    'vote_count.gte': '100',
    'primary_release_date.gte': '2015-01-01',
    'primary_release_date.lte': '2026-03-10',
    sort_by: 'primary_release_date.desc',
  });
  const { results } = await tmdb(`/discover/movie?${query}`);
  expect(results.length).toBeGreaterThan(3);
  const dates = results.map((hit: { release_date: string }) => hit.release_date);
  expect(dates).toEqual(dates.toSorted().reverse());
  for (const hit of results) {
    expect(hit.genre_ids).toContain(18);
    expect(catalogue.film(hit.id)!.providers).toContain(8);
    expect(hit.vote_count).toBeGreaterThanOrEqual(100);
    expect(hit.release_date >= '2015-01-01' && hit.release_date <= '2026-03-10').toBe(true);
  }
});

test('a search finds the exact name first, then beginnings, then people', async () => {
  const { results } = await tmdb('/search/multi?query=marlow');
  expect(results.map((hit: { title?: string; name?: string }) => hit.title ?? hit.name)).toEqual([
    'Marlow',
    'Marlow Bridge',
    'Ines Marlow',
  ]);
  expect((await tmdb('/search/tv?query=باغ شيشه ای')).results[0].id).toBe(9000003);
});

test('titles and people without a Persian name come under their original one, without texts', async () => {
  const series = await tmdb(
    '/tv/9000003?language=fa-IR&append_to_response=credits,images&include_image_language=fa,en,null',
  );
  expect(series).toMatchObject({
    name: 'باغ شیشه‌ای',
    genres: [{ name: expect.stringMatching(/علمی/) }],
  });
  expect(series.credits.cast).toHaveLength(8);
  expect(series.images.posters).toHaveLength(5);
  const untranslated = { name: '소금 매실의 나날', overview: '' };
  expect(await tmdb('/tv/9000029?language=fa-IR')).toMatchObject(untranslated);
  const { results } = await tmdb('/search/tv?query=salted plum days&language=fa-IR');
  expect(results).toMatchObject([untranslated]);
  expect(await tmdb('/person/7000003?language=fa-IR')).toMatchObject({ name: '岡部花' });
  const { episodes } = await tmdb('/tv/9000029/season/1?language=fa-IR');
  expect(episodes[3]).toMatchObject({ name: 'قسمت ۴', overview: '' });
});

test('the next episode moves on with the clock', async () => {
  const next = async () => (await tmdb('/tv/9000007')).next_episode_to_air?.episode_number;
  expect(await next()).toBe(6);
  clock = new Date('2026-03-10T12:01:00Z');
  expect(await next()).toBe(7);
  const { _embedded } = await (
    await send('/outside/tvmaze/shows/9000007?embed[]=nextepisode')
  ).json();
  expect(_embedded.previousepisode).toMatchObject({
    number: 6,
    airstamp: '2026-03-10T12:00:00+00:00',
  });
});

test.each([
  // TMDB dates it to the 13th.
  ['after midnight in Japan', 9000009, '2026-03-12', '00:45', '2026-03-12T15:45:00+00:00'],
  ['at an unknown hour in America', 9000006, '2026-03-16', '', '2026-03-16T16:00:00+00:00'],
])('what airs %s, at TVmaze', async (_case, id, airdate, airtime, airstamp) => {
  const show = await (await send(`/outside/tvmaze/shows/${id}?embed[]=nextepisode`)).json();
  expect(show._embedded.nextepisode).toMatchObject({ airdate, airtime, airstamp });
});

test('outside ids lead back to the title, those of TheTVDB only to series', async () => {
  const find = (id: string, source: string) => tmdb(`/find/${id}?external_source=${source}`);
  expect((await find('tt990000010205', 'imdb_id')).tv_episode_results).toMatchObject([
    { show_id: 9000001, season_number: 2, episode_number: 5 },
  ]);
  expect((await find('tt98000777', 'imdb_id')).movie_results[0].title).toBe('Mirror Lake Road');
  expect(await find('8500777', 'tvdb_id')).toMatchObject({
    movie_results: [],
    tv_results: [{ name: 'Second Harvest' }],
  });
});

test('a season that counts on has the same numbers in every answer', async () => {
  const series = '/tv/9000036';
  const { episodes } = await tmdb(`${series}/season/2`);
  expect([episodes[0].episode_number, episodes.length]).toEqual([13, 13]);
  expect(episodes[12]).toMatchObject((await tmdb(series)).last_episode_to_air);
  expect(await tmdb(`${series}/season/2/episode/25`)).toEqual(episodes[12]);
  const { tv_episode_results } = await tmdb('/find/tt990000360213?external_source=imdb_id');
  expect(tv_episode_results).toMatchObject([{ season_number: 2, episode_number: 25 }]);
});

test('IMDb has one episode more than the catalogue, on a second page', async () => {
  const page = async (after: string | null) =>
    (await post('/outside/imdb', { id: 'tt99000018', after })).data.title.episodes.episodes;
  const first = await page(null);
  const second = await page(first.pageInfo.endCursor);
  expect([first.edges.length, second.edges.length, second.pageInfo.hasNextPage]).toEqual([
    50,
    11,
    false,
  ]);
});

test('AniList knows the split series as two entries that lead to each other', async () => {
  const search = await post('/outside/anilist', { search: '空灯旅団' });
  const [first, second] = search.data.Page.media;
  expect([first.episodes, second.episodes]).toEqual([12, 12]);
  expect(first.relations.edges[0]).toMatchObject({
    relationType: 'SEQUEL',
    node: { id: second.id },
  });
  const season = await post('/outside/anilist', { season: 'WINTER', seasonYear: 2026 });
  expect(season.data.Page.media.length).toBeGreaterThanOrEqual(10);
  expect(await post('/outside/anilist', { season: 'WINTER', seasonYear: 2027 })).toEqual(season);
});

test('AniList takes 30 requests a minute', async () => {
  const limited = createOutside({ catalogue, limitsCalls: true, now: () => clock });
  const ask = async () => {
    const init = { method: 'POST', body: '{}' };
    return limited.handle(new Request('http://localhost/outside/anilist', init));
  };
  for (let request = 0; request < 30; request += 1) expect((await ask())?.status).toBe(200);
  expect((await ask())?.status).toBe(429);
  clock = new Date(clock.getTime() + 60_000);
  expect((await ask())?.status).toBe(200);
});

test('TheTVDB wants its token and has the stills that the catalogue lacks', async () => {
  const path = '/outside/thetvdb/series/9500004/episodes/default?season=2';
  expect((await send(path)).status).toBe(401);
  const login = await send('/outside/thetvdb/login', { method: 'POST', body: '{"apikey":""}' });
  const { token } = (await login.json()).data;
  const response = await send(path, { headers: { authorization: `Bearer ${token}` } });
  const [episode] = (await response.json()).data.episodes;
  expect(episode.image).toMatch(/^http:\/\/localhost\/images\/tmdb\/t\/p\/w300\/s-9000004-/);
});

test('pictures are drawings that other origins may read, names escaped', async () => {
  const { posterPath } = catalogue.byLabel('S16');
  const response = await send(`/images/tmdb/t/p/w342${posterPath}`);
  expect(response.headers.get('content-type')).toBe('image/svg+xml');
  expect(response.headers.get('access-control-allow-origin')).toBe('*');
  expect(await response.text()).toMatch(/&amp;/);
});

test('a video of the demo opens a page of its own, any other one YouTube', async () => {
  const { results } = await tmdb('/movie/8000010/videos');
  const watch = (key: string) => send(`/outside/youtube/watch?v=${key}`);
  expect((await watch(results[0].key)).status).toBe(200);
  expect((await watch('demoMatch01')).status).toBe(200);
  const real = await watch('dQw4w9WgXcQ');
  expect(real.headers.get('location')).toBe('https://www.youtube.com/watch?v=dQw4w9WgXcQ');
});

test('with a key TMDB serves what the demo catalogue lacks, always at its own host', async () => {
  const requested: URL[] = [];
  const real = jest.spyOn(globalThis, 'fetch').mockImplementation(async (address) => {
    requested.push(new URL(String(address)));
    return Response.json({ id: 1396, results: [{ id: 1 }] });
  });
  const keyed = createOutside({ catalogue, tmdbKey: 'secret' });
  const read = async (path: string) =>
    (await keyed.handle(new Request(`http://localhost/outside/tmdb/3${path}`)))!.json();

  expect((await read('/tv/9000001')).name).toBe('Tidewater Line');
  expect(requested).toEqual([]);
  await read('//example.com/tv/1396?api_key=other');
  expect(requested[0]).toMatchObject({ host: 'api.themoviedb.org', search: '?api_key=secret' });
  const { results } = await read('/search/tv?query=tidewater');
  expect(results.map((hit: { id: number }) => hit.id)).toEqual([9000001, 1]);

  const broken = new ReadableStream({ start: (stream) => stream.error(new Error('cut off')) });
  real.mockResolvedValueOnce(new Response(broken));
  expectWarning('[outside] /images/tmdb/t/p/w342/real.jpg: cut off');
  const picture = new Request('http://localhost/images/tmdb/t/p/w342/real.jpg');
  expect((await keyed.handle(picture))!.status).toBe(502);
  real.mockRestore();
});
