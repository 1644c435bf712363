import Constants from 'expo-constants';

const scheme = Constants.expoConfig?.scheme;

/** The scheme of links that open the app. */
export const APP_SCHEME = (Array.isArray(scheme) ? scheme[0] : scheme) || 'vondrel';

/** A link that opens the app at the path. */
export function appLink(path: string): string {
  return `${APP_SCHEME}://${String(path).replace(/^\/+/, '')}`;
}
