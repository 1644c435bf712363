import { expectWarning } from '@backend/testing/warnings';

import { fillFromEnglish } from '../../supabase/functions/_shared/fillFromEnglish.ts';
import { fetchTmdb } from '../../supabase/functions/_shared/tmdb.ts';

const send = jest.spyOn(globalThis, 'fetch');
const limited = (seconds = 2) =>
  new Response('{}', { status: 429, headers: { 'retry-after': `${seconds}` } });

beforeAll(() => {
  Object.assign(globalThis, { Deno: { env: { get: () => undefined } } });
});
beforeEach(() => {
  jest.useFakeTimers();
  send.mockReset();
});
afterEach(() => jest.useRealTimers());
afterAll(() => send.mockRestore());

test('a request over the rate limit is repeated, but not while TMDB refuses all of them', async () => {
  const requests = [
    { refusals: 1, status: 200, sent: 2 },
    { refusals: 9, status: 429, sent: 2 },
    { refusals: 9, status: 429, sent: 1 },
    { refusals: 0, status: 200, sent: 1 },
    { refusals: 9, status: 429, sent: 2 },
    { idleMinutes: 2, refusals: 1, status: 200, sent: 2 },
    // Nobody waits that long for a page.
    { refusals: 1, seconds: 8, status: 429, sent: 1 },
  ];
  for (const { idleMinutes = 0, refusals, seconds, status, sent } of requests) {
    jest.advanceTimersByTime(idleMinutes * 60_000);
    send.mockReset().mockImplementation(async () => new Response('{}'));
    for (let n = 0; n < refusals; n++) send.mockImplementationOnce(async () => limited(seconds));
    const response = fetchTmdb('/movie/7');
    await jest.runAllTimersAsync();
    expect((await response)?.status).toBe(status);
    expect(send).toHaveBeenCalledTimes(sent);
  }
});

/** What members get of a response in Persian, beside the English one. */
async function filled(path: string, persian: object, english: object) {
  send.mockImplementation(async () => Response.json(english));
  const fillIn = fillFromEnglish(path);
  const details = structuredClone(persian);
  await fillIn(details);
  return details;
}

test('when the English response fails, the Persian one is sent, and does not wait long for it', async () => {
  send.mockRejectedValue(new TypeError('fetch failed'));
  const timeout = jest.spyOn(AbortSignal, 'timeout');
  expectWarning('[tmdb-proxy] English texts');
  const korean = {
    id: 7,
    name: '자두',
    original_name: '자두',
    original_language: 'ko',
    overview: '',
  };
  const details = { ...korean };
  const fillIn = fillFromEnglish('/tv/7?language=fa-IR&append_to_response=credits');
  expect(await fillIn(details)).toBe(false);
  expect(details).toEqual(korean);
  // A slow response takes 4 seconds, and the app waits 10 for both.
  expect(timeout.mock.calls[0]![0]).toBeGreaterThan(4500);
  expect(timeout.mock.calls[0]![0]).toBeLessThan(6000);
});

test.each([
  [1, 'ko', '자두', '자두', 'Salted Plum Days', 1],
  [1, 'ko', '자두', '자두', 'Salted Plum Days', 0],
  [2, 'fr', 'La Traversée', 'La Traversée', 'The Long Ferry', 1],
  [3, 'ko', 'روزهای آلو', '자두', 'روزهای آلو', 0],
  [4, 'fa', 'شیشهٔ سبز', 'شیشهٔ سبز', 'شیشهٔ سبز', 0],
  [5, 'en', 'Marlow', 'Marlow', 'Marlow', 0],
])(
  'series %i, in %s, comes as "%s"',
  async (id, original_language, name, original_name, shown, sent) => {
    const series = { id, name, original_name, original_language };
    const english = { ...series, name: shown };
    expect(await filled(`/tv/${id}?language=fa-IR`, series, english)).toEqual(english);
    // An English name that was read once is known.
    expect(send).toHaveBeenCalledTimes(sent);
  },
);

test.each([
  [11, '/tv/popular?language=fa-IR&page=2', '/tv/popular?language=en-US&page=2', ['results']],
  [12, '/collection/5?language=fa-IR', '/collection/5?language=en-US', ['parts']],
  [
    13,
    '/person/3?language=fa-IR&append_to_response=combined_credits,images',
    '/person/3?language=en-US&append_to_response=combined_credits',
    ['combined_credits', 'cast'],
  ],
])('film %i is named in English in %s, too', async (id, path, asked, place) => {
  const answer = (title: string): object => {
    const film = { id, title, original_title: '기생충', original_language: 'ko' };
    return place.reduceRight<object>((inner, name) => ({ [name]: inner }), [film]);
  };
  expect(await filled(path, answer('기생충'), answer('Parasite'))).toEqual(answer('Parasite'));
  expect(String(send.mock.calls[0]?.[0])).toContain(asked);
});

test('people whose letters members do not read are named in English', async () => {
  const cast = (...names: string[]) => ({
    cast: names.map((name, index) => ({ id: index + 1, name, known_for_department: 'Acting' })),
  });
  const shown = await filled(
    '/movie/7?language=fa-IR&append_to_response=videos,credits',
    cast('岡部花', 'Юлия Орлова', 'रवि मेहता', 'شیرین کاوه', 'Zoë Kaleʻa'),
    cast('Hana Okabe', 'Yulia Orlova', 'Ravi Mehta', 'Shirin Kaveh', 'Zoe Kalea'),
  );
  expect(shown).toEqual(
    cast('Hana Okabe', 'Yulia Orlova', 'Ravi Mehta', 'شیرین کاوه', 'Zoë Kaleʻa'),
  );
  const asked = '/movie/7?language=en-US&append_to_response=credits';
  expect(String(send.mock.calls[0]?.[0])).toContain(asked);
});

test('a film without a length in Persian has the English one', async () => {
  const film = (runtime: number) => ({ id: 7, original_title: 'Marlow', runtime });
  expect(await filled('/movie/7?language=fa-IR', film(0), film(98))).toEqual(film(98));
});

test('an episode that is only numbered in Persian gets its English name, if it has one', async () => {
  const episodes = (...names: string[]) =>
    names.map((name, index) => ({ id: index + 1, episode_number: index + 1, name }));
  const persian = episodes('قسمت ۱', 'قسمت ۲', 'جزر و مد');
  const english = episodes('The Lamp', 'Episode 2', 'Tide');
  const path = '/tv/7/season/1?language=fa-IR';
  expect(await filled(path, { episodes: persian }, { episodes: english })).toEqual({
    episodes: episodes('The Lamp', 'قسمت ۲', 'جزر و مد'),
  });

  // A number in place of a name would replace the name that the app has read with the season.
  const series = (seasons: string[], last?: object, next?: object) => ({
    seasons: seasons.map((name, index) => ({ id: index + 1, season_number: index + 1, name })),
    last_episode_to_air: last,
    next_episode_to_air: next,
  });
  expect(
    await filled(
      '/tv/7?language=fa-IR&append_to_response=credits',
      series(['فصل ۱', 'فصل ۲'], persian[0], persian[1]),
      series(['Season 1', 'Murder House'], english[0], english[1]),
    ),
  ).toEqual(series(['', 'Murder House'], english[0], { ...english[1], name: '' }));
});
