/*
 * Checks which picture addresses count as known under two configurations, one with a local backend
 * and one with a hosted one. Each gets its own copy of the module, and every address in the table
 * runs through both.
 */
import type * as PictureHosts from './pictureHosts';

/**
 * The module works out its own hosts once, while loading. The registry is therefore reset and the
 * settings mocked before it is required; `doMock` is used because, unlike `jest.mock`, it isn't
 * hoisted above the `settings` argument.
 */
function isKnownIn(settings: Record<string, string>) {
  jest.resetModules();
  jest.doMock('@/core/settings', () => ({ settings }));
  return jest.requireActual<typeof PictureHosts>('./pictureHosts').isKnownPicture;
}

const isKnownBesideEmbedded = isKnownIn({
  backendUrl: 'http://127.0.0.1:4300',
  imageProxyBaseUrl: '',
  tmdbImageBaseUrl: 'http://127.0.0.1:4300/images/tmdb',
  youtubeImageBaseUrl: 'http://127.0.0.1:4300/images/yt',
});
/**
 * The capital in the proxy's host shows that configured hosts are compared in lower case.
 */
const isKnownBesideHosted = isKnownIn({
  backendUrl: 'https://project.supabase.test',
  imageProxyBaseUrl: 'https://Pictures.test/proxy',
  tmdbImageBaseUrl: 'https://image.tmdb.org',
  youtubeImageBaseUrl: 'https://i.ytimg.com',
});

// Each row holds an address, then the result beside the local backend and beside the hosted one.
// The last group is unknown to both: its addresses have another host, another scheme, or a form
// from which no host is read.
test.each([
  ['http://localhost:4300/storage/v1/object/public/avatars/a.png', true, false],
  ['http://127.0.0.1:4300/images/tmdb/t/p/w342/p-1-1.jpg', true, false],
  ['http://localhost:4301/a.png', false, false],
  ['https://project.supabase.test/storage/v1/object/public/avatars/a.png', false, true],
  ['https://pictures.test/proxy/tmdb/t/p/w342/a.jpg', false, true],
  ['HTTPS://image.tmdb.org/t/p/w342/a.jpg', true, true],
  ['https://i3.ytimg.com/vi/a/hqdefault.jpg', true, true],
  ['https://img.youtube.com/vi/a/0.jpg', true, true],
  ['https://artworks.thetvdb.com/banners/a.jpg', true, true],
  ['data:image/png;base64,AA==', true, true],
  ['blob:http://localhost:4300/1', true, true],
  ['file:///data/a.jpg', true, true],
  ['content://media/1', true, true],
  ...[
    'https://evil.test/a.png',
    'https://image.tmdb.org.evil.test/a.png',
    'https://image.tmdb.org@evil.test/a.png',
    'https://evil.test\\@image.tmdb.org/a.png',
    'https://evil.test#.image.tmdb.org/a.png',
    'https:\\\\evil.test/a.png',
    'https:evil.test/a.png',
    ' https://evil.test/a.png',
    '//evil.test/a.png',
    '/\\evil.test/a.png',
    'ftp://image.tmdb.org/a.png',
    'a.png',
  ].map((address) => [address, false, false] as const),
] as const)('%s', (address, besideEmbedded, besideHosted) => {
  expect(isKnownBesideEmbedded(address)).toBe(besideEmbedded);
  expect(isKnownBesideHosted(address)).toBe(besideHosted);
});
