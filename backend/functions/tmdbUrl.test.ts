import { tmdbUrl } from '../../supabase/functions/_shared/tmdbUrl.ts';

const BASE = 'https://tmdb.test/3';

test.each([
  ['/search/multi?query=a%2F%2Fb%20..%23&page=2', '/3/search/multi?query=a%2F%2Fb%20..%23&page=2'],
  ['/tv/7/season/1?language=fa-IR', '/3/tv/7/season/1?language=fa-IR'],
  ['/movie/7', '/3/movie/7?append_to_response=release_dates'],
  [
    '/tv/7?append_to_response=credits,content_ratings',
    '/3/tv/7?append_to_response=credits%2Ccontent_ratings%2Cexternal_ids',
  ],
  [
    '/tv/7?language=fa-IR&append_to_response=videos,content_ratings',
    '/3/tv/7?language=fa-IR&append_to_response=videos%2Ccontent_ratings%2Cexternal_ids&include_video_language=fa%2Cen%2Cnull',
  ],
  [
    '/person/7?language=en-US&append_to_response=images',
    '/3/person/7?language=en-US&append_to_response=images&include_image_language=en%2Cnull',
  ],
])('%s is a catalogue path', (path, expected) => {
  expect(String(tmdbUrl(BASE, path))).toBe(`https://tmdb.test${expected}`);
});

test.each([
  '//evil.test/3/movie/1',
  '/..//evil.test',
  '/movie/../../4/account',
  '/movie/%2e%2e/%2e%2e/4/account',
  '/\\evil.test',
  '@evil.test/',
  '.evil.test/movie/1',
  'https://evil.test/movie/1',
  '/movie/1\n',
  '/movie/1#/../..',
  '',
  null,
  ['/movie/1'],
])('%j escapes the base URL and is rejected', (path) => {
  expect(tmdbUrl(BASE, path)).toBeNull();
});
