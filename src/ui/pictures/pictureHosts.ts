import { settings } from '@/core/settings';

const SERVICES = /^(?:image\.tmdb\.org|i\d*\.ytimg\.com|img\.youtube\.com|artworks\.thetvdb\.com)$/;

/** With its port. A text that browser and phone could read in different ways has none. */
function hostOf(address: string): string | undefined {
  const [, host] = /^https?:\/\/([^/\\?#@\s]+)\//i.exec(address) ?? [];
  return host?.toLowerCase().replace(/^127\.0\.0\.1(?=:|$)/, 'localhost');
}

const ownHosts = [
  settings.backendUrl,
  settings.imageProxyBaseUrl,
  settings.tmdbImageBaseUrl,
  settings.youtubeImageBaseUrl,
].map((base) => hostOf(`${base}/`));

/** Whether the address names a picture on this device, or on a host that the app uses anyway. */
export function isKnownPicture(address: string): boolean {
  if (/^(?:data|blob|file|content):/i.test(address)) return true;
  const host = hostOf(address);
  return !!host && (ownHosts.includes(host) || SERVICES.test(host));
}
