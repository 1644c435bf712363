import type { ExpoConfig } from 'expo/config';

/** A setting from the environment; an empty text counts as not set. */
function setting(name: string, fallback: string): string {
  return process.env[name] || fallback;
}

/** The same for an address. */
function address(name: string, fallback: string): string {
  const value = setting(name, fallback);
  if (/^(\/|$)/.test(value) || (/^https?:/.test(value) && URL.canParse(value))) return value;
  throw new Error(`${name} must be an address that begins with https:, but it is "${value}".`);
}

/**
 * Addresses that begin with "/" belong to the backend: the embedded one serves stand-ins for the
 * outside services there. Every setting is described in .env.example.
 */
const config: ExpoConfig = {
  name: 'Vondrel',
  slug: 'vondrel',
  version: '1.0.0',
  scheme: setting('APP_SCHEME', 'vondrel'),
  orientation: 'portrait',
  userInterfaceStyle: 'automatic',
  icon: './assets/icon.png',
  android: {
    package: 'app.vondrel',
    versionCode: 1,
    adaptiveIcon: {
      foregroundImage: './assets/adaptive-icon.png',
      monochromeImage: './assets/monochrome-icon.png',
      backgroundColor: '#111111',
    },
    predictiveBackGestureEnabled: false,
    // The app hands its own updates to the system installer.
    permissions: ['android.permission.REQUEST_INSTALL_PACKAGES'],
  },
  web: { bundler: 'metro', output: 'single', favicon: './assets/favicon.png' },
  plugins: [
    'expo-font',
    [
      'expo-splash-screen',
      { image: './assets/splash-icon.png', imageWidth: 118, backgroundColor: '#111111' },
    ],
    ['expo-notifications', { icon: './assets/notification-icon.png', color: '#F7C81D' }],
  ],
  experiments: { reactCompiler: true },
  extra: {
    backendUrl: address('BACKEND_URL', ''),
    backendKey: setting('BACKEND_PUBLISHABLE_KEY', 'vondrel-local-publishable-key'),
    // Set to nothing, it means: straight from the two image hosts.
    imageProxyBaseUrl: address(
      'IMAGE_PROXY_BASE_URL',
      process.env.IMAGE_PROXY_BASE_URL === '' ? '' : '/images',
    ),
    tmdbImageBaseUrl: address('TMDB_IMAGE_BASE_URL', '/images/tmdb'),
    youtubeImageBaseUrl: address('YOUTUBE_IMAGE_BASE_URL', '/images/yt'),
    productWebOrigin: address('PRODUCT_WEB_ORIGIN', ''),
    privacyOrigin: address('PRIVACY_ORIGIN', ''),
    updateManifestUrl: address('UPDATE_MANIFEST_URL', ''),
    tvmazeBaseUrl: address('TVMAZE_BASE_URL', '/outside/tvmaze'),
    thetvdbBaseUrl: address('THETVDB_BASE_URL', '/outside/thetvdb'),
    thetvdbApiKey: setting('THETVDB_API_KEY', ''),
    imdbGraphqlUrl: address('IMDB_GRAPHQL_URL', '/outside/imdb'),
    tmdbWebBaseUrl: address('TMDB_WEB_BASE_URL', 'https://www.themoviedb.org'),
    youtubeWebBaseUrl: address('YOUTUBE_WEB_BASE_URL', 'https://www.youtube.com'),
    tvTimeWebsiteUrl: address('TV_TIME_WEBSITE_URL', 'https://www.tvtime.com'),
    imdbWebsiteUrl: address('IMDB_WEBSITE_URL', 'https://www.imdb.com'),
    traktWebsiteUrl: address('TRAKT_WEBSITE_URL', 'https://trakt.tv'),
    pushProjectId: setting('PUSH_PROJECT_ID', ''),
  },
};

export default config;
