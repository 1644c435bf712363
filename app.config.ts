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

/** The same for a whole number from 1. */
function positiveInteger(name: string, fallback: number): number {
  const value = setting(name, String(fallback));
  if (/^[1-9]\d*$/.test(value)) return Number(value);
  throw new Error(`${name} must be a whole number from 1, but it is "${value}".`);
}

const updateManifestUrl = address('UPDATE_MANIFEST_URL', '');
const isHosted = address('BACKEND_URL', '').startsWith('https:');

/** An outside service: the real one with a hosted backend, else the embedded server's stand-in. */
function outside(name: string, service: string, standIn: string): string {
  return address(name, isHosted ? service : standIn);
}

/** A list on the phone's home screen. The app finds it by its name; see src/widget. */
function listWidget(name: string, label: string, description: string) {
  return {
    name,
    label,
    description,
    minWidth: '250dp',
    minHeight: '110dp',
    targetCellWidth: 4,
    targetCellHeight: 3,
    resizeMode: 'horizontal|vertical',
    // The shortest period that Android allows.
    updatePeriodMillis: 30 * 60_000,
  };
}

const widgets = [
  listWidget('VondrelContinue', 'Continue Watching', 'Tick the next episode of your series.'),
  listWidget('VondrelUpcomingShows', 'Upcoming Shows', 'The next episodes of your series.'),
  listWidget('VondrelWatchlist', 'Watchlist', 'What you plan to watch.'),
  listWidget('VondrelUpcomingMovies', 'Upcoming Movies', 'The coming releases of your films.'),
];

/**
 * Addresses that begin with "/" are relative to the backend. Every setting is described in .env.example.
 */
const config: ExpoConfig = {
  name: 'Vondrel',
  slug: 'vondrel',
  version: '1.0.0',
  scheme: setting('APP_SCHEME', 'vondrel'),
  orientation: 'portrait',
  // Until the app has read which theme the member chose.
  userInterfaceStyle: 'dark',
  icon: './assets/icon.png',
  android: {
    package: 'app.vondrel',
    versionCode: positiveInteger('ANDROID_VERSION_CODE', 1),
    // Without it no device gets a push token.
    googleServicesFile: setting('GOOGLE_SERVICES_FILE', '') || undefined,
    // A backup would contain the stored session.
    allowBackup: false,
    adaptiveIcon: {
      foregroundImage: './assets/adaptive-icon.png',
      monochromeImage: './assets/monochrome-icon.png',
      backgroundColor: '#111111',
    },
    predictiveBackGestureEnabled: false,
    // For the app's own updates, which it hands to the system installer.
    permissions: updateManifestUrl ? ['android.permission.REQUEST_INSTALL_PACKAGES'] : [],
    // Only development builds draw over other apps, and they ask for it themselves.
    blockedPermissions: ['android.permission.SYSTEM_ALERT_WINDOW'],
  },
  web: { bundler: 'metro', output: 'single', favicon: './assets/favicon.png' },
  plugins: [
    './plugins/withReleaseSigning',
    './plugins/withoutDeviceTransfer',
    'expo-font',
    [
      'expo-splash-screen',
      { image: './assets/splash-icon.png', imageWidth: 118, backgroundColor: '#111111' },
    ],
    // Android refuses plain http, which the embedded backend speaks.
    ['expo-build-properties', { android: { usesCleartextTraffic: !isHosted } }],
    ['expo-notifications', { icon: './assets/notification-icon.png', color: '#F7C81D' }],
    ['expo-image-picker', { cameraPermission: false, microphonePermission: false }],
    ['react-native-android-widget', { widgets }],
  ],
  experiments: { reactCompiler: true },
  extra: {
    backendUrl: address('BACKEND_URL', ''),
    backendKey: setting('BACKEND_PUBLISHABLE_KEY', 'vondrel-local-publishable-key'),
    imageProxyBaseUrl: address('IMAGE_PROXY_BASE_URL', ''),
    tmdbImageBaseUrl: outside('TMDB_IMAGE_BASE_URL', 'https://image.tmdb.org', '/images/tmdb'),
    youtubeImageBaseUrl: outside('YOUTUBE_IMAGE_BASE_URL', 'https://i.ytimg.com', '/images/yt'),
    productWebOrigin: address('PRODUCT_WEB_ORIGIN', ''),
    privacyOrigin: address('PRIVACY_ORIGIN', ''),
    updateManifestUrl,
    tvmazeBaseUrl: outside('TVMAZE_BASE_URL', 'https://api.tvmaze.com', '/outside/tvmaze'),
    thetvdbBaseUrl: outside('THETVDB_BASE_URL', 'https://api4.thetvdb.com/v4', '/outside/thetvdb'),
    thetvdbApiKey: setting('THETVDB_API_KEY', ''),
    imdbGraphqlUrl: outside('IMDB_GRAPHQL_URL', '', '/outside/imdb'),
    tmdbWebBaseUrl: address('TMDB_WEB_BASE_URL', 'https://www.themoviedb.org'),
    youtubeWebBaseUrl: outside(
      'YOUTUBE_WEB_BASE_URL',
      'https://www.youtube.com',
      '/outside/youtube',
    ),
    tvmazeWebBaseUrl: address('TVMAZE_WEB_BASE_URL', 'https://www.tvmaze.com'),
    tvTimeWebsiteUrl: address('TV_TIME_WEBSITE_URL', 'https://www.tvtime.com'),
    imdbWebsiteUrl: address('IMDB_WEBSITE_URL', 'https://www.imdb.com'),
    traktWebsiteUrl: address('TRAKT_WEBSITE_URL', 'https://trakt.tv'),
    pushProjectId: setting('PUSH_PROJECT_ID', ''),
  },
};

export default config;
