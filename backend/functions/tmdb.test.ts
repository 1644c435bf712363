import { expectWarning } from '@backend/testing/warnings';

import { fillFromEnglish } from '../../supabase/functions/_shared/fillFromEnglish.ts';
import { fetchTmdb } from '../../supabase/functions/_shared/tmdb.ts';

const send = jest.spyOn(globalThis, 'fetch');
const limited = () => new Response('{}', { status: 429, headers: { 'retry-after': '2' } });

beforeAll(() => {
  Object.assign(globalThis, { Deno: { env: { get: () => undefined } } });
});
beforeEach(() => {
  jest.useFakeTimers();
  send.mockReset();
});
afterEach(() => jest.useRealTimers());
afterAll(() => send.mockRestore());

test.each([
  ['once', [limited], 200, 2],
  ['always', [limited, limited, limited, limited], 429, 3],
])('a request that is refused %s for the rate limit', async (_case, refusals, status, sent) => {
  for (const refuse of refusals) send.mockImplementationOnce(async () => refuse());
  send.mockImplementation(async () => new Response('{}'));
  const started = Date.now();
  const response = fetchTmdb('/movie/7');
  await jest.runAllTimersAsync();
  expect((await response)?.status).toBe(status);
  expect(send).toHaveBeenCalledTimes(sent);
  expect(Date.now() - started).toBeLessThan(8000);
});

test('when the English answer fails, the Persian one is sent', async () => {
  send.mockRejectedValue(new TypeError('fetch failed'));
  expectWarning('[tmdb-proxy] English texts');
  const persian = { id: 7, biography: '' };
  await fillFromEnglish('/person/7?language=fa-IR', persian);
  expect(persian).toEqual({ id: 7, biography: '' });
  expect(send).toHaveBeenCalledTimes(1);
});

test('a title without a Persian name is named in English, not in its original language', async () => {
  const korean = { id: 7, name: '자두', original_name: '자두', original_language: 'ko' };
  const english = { ...korean, name: 'Salted Plum Days' };
  send.mockImplementation(async () => Response.json(english));
  await fillFromEnglish('/tv/7?language=fa-IR', korean);
  expect(korean).toMatchObject({ name: 'Salted Plum Days', original_name: '자두' });
  const persian = { ...korean, name: 'روزهای آلو' };
  await fillFromEnglish('/tv/7?language=fa-IR', persian);
  expect([persian.name, send.mock.calls.length]).toEqual(['روزهای آلو', 1]);
});

test.each([
  ['/tv/popular?language=fa-IR&page=2', '/tv/popular?language=en-US&page=2', ['results']],
  ['/collection/5?language=fa-IR', '/collection/5?language=en-US', ['parts']],
  [
    '/person/3?language=fa-IR&append_to_response=combined_credits,images',
    '/person/3?language=en-US&append_to_response=combined_credits',
    ['combined_credits', 'cast'],
  ],
])('the titles in %s are named in English too', async (path, asked, place) => {
  const answer = (title: string): object => {
    const film = { id: 7, title, original_title: '기생충', original_language: 'ko' };
    return place.reduceRight<object>((inner, name) => ({ [name]: inner }), [film]);
  };
  send.mockImplementation(async () => Response.json(answer('Parasite')));
  const persian = answer('기생충');
  await fillFromEnglish(path, persian);
  expect(persian).toEqual(answer('Parasite'));
  expect(String(send.mock.calls[0]?.[0])).toContain(asked);
});

test('an episode that is only numbered in Persian gets its English name, if it has one', async () => {
  const english = [
    { id: 1, name: 'The Lamp' },
    { id: 2, name: 'Episode 2' },
    { id: 3, name: 'Tide' },
  ];
  send.mockImplementation(async () => Response.json({ episodes: english }));
  const names = ['قسمت ۱', 'قسمت ۲', 'جزر و مد'];
  const season = { episodes: names.map((name, index) => ({ id: index + 1, name })) };
  await fillFromEnglish('/tv/7/season/1?language=fa-IR', season);
  expect(season.episodes.map(({ name }) => name)).toEqual(['The Lamp', ...names.slice(1)]);
});
