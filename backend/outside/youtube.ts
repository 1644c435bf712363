import type { Catalogue } from '../demo/catalogue/catalogue.ts';
import { daysAgo } from '../demo/moments.ts';

/** The titles of the videos that can be imported. Any other key, such as demoRefuse1, is unknown. */
function videoTitle(catalogue: Catalogue, key: string): string | undefined {
  if (key === 'demoMatch01') return `${catalogue.byLabel('F05').name} | Final Trailer (HD)`;
  if (key === 'demoReview1') return `${catalogue.byLabel('F19').name.slice(0, -3)} - Teaser`;
  return undefined;
}

/** The video list of YouTube's Data API. */
export function handleYoutube(catalogue: Catalogue, url: URL): Response {
  const id = url.searchParams.get('id') ?? '';
  const title = videoTitle(catalogue, id);
  const snippet = {
    title,
    channelTitle: 'Vondrel Trailers',
    publishedAt: daysAgo(catalogue.start, 1),
    thumbnails: { high: { url: `${url.origin}/images/yt/vi/${id}/hqdefault.jpg` } },
  };
  const video = { id, snippet, contentDetails: { duration: 'PT2M14S' } };
  return Response.json({ items: title ? [video] : [] });
}
