import { supabase } from '@/core/backend/supabase';
import { settings } from '@/core/settings';

/** A post of the product's blog about a title. */
export type TitleNewsPost = {
  id: string;
  slug: string | null;
  title: string;
  excerpt: string | null;
  body_md: string | null;
  cover_url: string | null;
  published_at: string | null;
  locale: string | null;
};

export const TITLE_NEWS_PAGE_SIZE = 5;

type Page = {
  tmdbId: number | string | null | undefined;
  mediaType: string | null | undefined;
  limit?: number;
  offset?: number;
};

/** The readers of the configured blog: "ir" on the product's Iranian domain, else "com". */
function blogAudience(origin = settings.productWebOrigin): 'ir' | 'com' {
  return /^https?:\/\/[^/:]+\.ir(?::\d+)?$/i.test(origin) ? 'ir' : 'com';
}

export function blogPostUrl(slug: string | null | undefined): string {
  return `${settings.productWebOrigin}/blog/${encodeURIComponent(slug ?? '')}`;
}

/** One page of the posts about a title. Throws the backend's error. */
export async function fetchTitleNews({
  tmdbId,
  mediaType,
  limit = TITLE_NEWS_PAGE_SIZE,
  offset = 0,
}: Page): Promise<TitleNewsPost[]> {
  const id = Number(tmdbId);
  if (!Number.isFinite(id) || id <= 0) return [];
  if (mediaType !== 'movie' && mediaType !== 'tv') return [];
  const { data } = await supabase
    .rpc('blog_for_title', {
      p_audience: blogAudience(),
      p_media_type: mediaType,
      p_tmdb_id: id,
      p_limit: limit,
      p_offset: offset,
    })
    .throwOnError();
  return Array.isArray(data) ? (data as TitleNewsPost[]) : [];
}
