import { settings } from '@/core/settings';

/** The width of a TMDB picture. */
export type TmdbImageSize = 'w92' | 'w154' | 'w185' | 'w300' | 'w342' | 'w780' | 'w1280';

/** The posters of grids and small cards. */
export const gridPosterSize: TmdbImageSize = 'w185';

const PROXY = settings.imageProxyBaseUrl;

const PROXY_THUMBNAILS = ['default.jpg', 'mqdefault.jpg', 'hqdefault.jpg', 'sddefault.jpg'];
const YOUTUBE_THUMBNAIL =
  /^https?:\/\/(?:i\d*\.ytimg\.com|img\.youtube\.com)\/vi\/([\w-]+)\/([\w.-]+)(?:\?.*)?$/i;
const PROXIED_THUMBNAIL = /\/yt\/vi\/([\w-]+)\/([\w.-]+)(?:\?.*)?$/;

const ADDRESS = /^https?:\/\//i;

/** The path of a TMDB image; null for an address, which may be one that only its own page shows. */
export function tmdbImagePath(path: string | null | undefined): string | null {
  return path && !ADDRESS.test(path) ? path : null;
}

/** The URL of a TMDB image, null for an empty path. Absolute URLs are returned unchanged. */
export function tmdbImageUrl(
  path: string | null | undefined,
  size: TmdbImageSize = 'w185',
): string | null {
  // Members can store other values than texts in older databases.
  if (!path || typeof path !== 'string') return null;
  if (ADDRESS.test(path)) return path;
  const base = PROXY ? `${PROXY}/tmdb` : settings.tmdbImageBaseUrl;
  return `${base}/t/p/${size}${path.startsWith('/') ? '' : '/'}${path}`;
}

export const posterUrl = tmdbImageUrl;

/** The URL of a YouTube thumbnail, given its original URL or the video's id. */
export function youtubeThumbUrl(
  url: string | null | undefined,
  videoId?: string | null,
): string | null {
  const base = PROXY ? `${PROXY}/yt` : settings.youtubeImageBaseUrl;
  if (PROXY && url && !url.startsWith(`${base}/`)) {
    const [, id, file = ''] = YOUTUBE_THUMBNAIL.exec(url) ?? PROXIED_THUMBNAIL.exec(url) ?? [];
    const known = PROXY_THUMBNAILS.includes(file) ? file : 'hqdefault.jpg';
    if (id) return `${base}/vi/${id}/${known}`;
    if (videoId) return `${base}/vi/${videoId}/hqdefault.jpg`;
  }
  if (url) return url;
  return videoId ? `${base}/vi/${videoId}/hqdefault.jpg` : null;
}
