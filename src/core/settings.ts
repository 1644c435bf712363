import Constants from 'expo-constants';

import { pageOrigin } from '@/platform/pageOrigin';

/** The embedded backend's default address. */
const LOCAL_BACKEND = 'http://localhost:4300';

const extra: Record<string, string | undefined> = Constants.expoConfig?.extra ?? {};

function text(name: string): string {
  return extra[name] ?? '';
}

/** In a browser the app comes from the server that is its backend, so its origin is the address. */
const backendUrl = text('backendUrl') || pageOrigin || LOCAL_BACKEND;

/** A configured URL; one that begins with "/" is relative to the backend. */
function address(name: string): string {
  const value = text(name).replace(/\/+$/, '');
  return value === '' || value.startsWith('/') ? backendUrl + value : value;
}

/** The build settings, read once. Addresses carry no slash at the end. */
export const settings = {
  backendUrl,
  backendKey: text('backendKey'),
  /** Empty means: the two image hosts themselves. */
  imageProxyBaseUrl: text('imageProxyBaseUrl') && address('imageProxyBaseUrl'),
  tmdbImageBaseUrl: address('tmdbImageBaseUrl'),
  youtubeImageBaseUrl: address('youtubeImageBaseUrl'),
  productWebOrigin: address('productWebOrigin'),
  privacyOrigin: text('privacyOrigin') ? address('privacyOrigin') : address('productWebOrigin'),
  updateManifestUrl: text('updateManifestUrl') && address('updateManifestUrl'),
  tvmazeBaseUrl: address('tvmazeBaseUrl'),
  thetvdbBaseUrl: address('thetvdbBaseUrl'),
  thetvdbApiKey: text('thetvdbApiKey'),
  imdbGraphqlUrl: address('imdbGraphqlUrl'),
  tmdbWebBaseUrl: address('tmdbWebBaseUrl'),
  youtubeWebBaseUrl: address('youtubeWebBaseUrl'),
  tvmazeWebBaseUrl: address('tvmazeWebBaseUrl'),
  tvTimeWebsiteUrl: address('tvTimeWebsiteUrl'),
  imdbWebsiteUrl: address('imdbWebsiteUrl'),
  traktWebsiteUrl: address('traktWebsiteUrl'),
  pushProjectId: text('pushProjectId'),
};
