import type * as Images from './images';

/** The functions in a build with this proxy; without one pictures come from their own hosts. */
function images(imageProxyBaseUrl: string): typeof Images {
  jest.resetModules();
  jest.doMock('@/core/settings', () => ({
    settings: {
      imageProxyBaseUrl,
      tmdbImageBaseUrl: 'https://tmdb.test',
      youtubeImageBaseUrl: 'https://youtube.test',
    },
  }));
  return jest.requireActual<typeof Images>('./images');
}

const proxied = images('https://proxy.test');
const direct = images('');

test.each([
  ['', 'w342', null, null],
  [
    '/abc.jpg',
    'w342',
    'https://proxy.test/tmdb/t/p/w342/abc.jpg',
    'https://tmdb.test/t/p/w342/abc.jpg',
  ],
  [
    'abc.jpg',
    'w92',
    'https://proxy.test/tmdb/t/p/w92/abc.jpg',
    'https://tmdb.test/t/p/w92/abc.jpg',
  ],
  ['HTTPS://x.test/a.jpg', 'w92', 'HTTPS://x.test/a.jpg', 'HTTPS://x.test/a.jpg'],
] as const)('the picture "%s" at %s', (path, size, throughProxy, straight) => {
  expect(proxied.tmdbImageUrl(path, size)).toBe(throughProxy);
  expect(direct.tmdbImageUrl(path, size)).toBe(straight);
});

const own = 'https://proxy.test/yt/vi/a-B_1';

test.each([
  [
    'the largest form',
    'https://i.ytimg.com/vi/a-B_1/maxresdefault.jpg',
    '',
    `${own}/hqdefault.jpg`,
  ],
  [
    'a form that is served',
    'https://i3.ytimg.com/vi/a-B_1/mqdefault.jpg?x=1',
    '',
    `${own}/mqdefault.jpg`,
  ],
  ['the other host', 'https://img.youtube.com/vi/a-B_1/0.jpg', '', `${own}/hqdefault.jpg`],
  ['another proxy', 'https://old.test/yt/vi/a-B_1/sddefault.jpg', '', `${own}/sddefault.jpg`],
  ['this proxy', `${own}/hq720.jpg`, '', `${own}/hq720.jpg`],
  ['a picture from elsewhere', 'https://x.test/a.jpg', '', 'https://x.test/a.jpg'],
  ['the same with an id', 'https://x.test/a.jpg', 'a-B_1', `${own}/hqdefault.jpg`],
  ['an id alone', null, 'a-B_1', `${own}/hqdefault.jpg`],
  ['nothing', null, '', null],
])('the thumbnail of %s', (_case, url, videoId, address) => {
  expect(proxied.youtubeThumbUrl(url, videoId)).toBe(address);
});

test('without a proxy thumbnails stay where they are', () => {
  const url = 'https://i.ytimg.com/vi/a/maxresdefault.jpg';
  expect(direct.youtubeThumbUrl(url, 'a')).toBe(url);
  expect(direct.youtubeThumbUrl('', 'a')).toBe('https://youtube.test/vi/a/hqdefault.jpg');
});
