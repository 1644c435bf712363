import type { Catalogue } from '../demo/catalogue/catalogue.ts';
import { titleOfVideo } from '../demo/catalogue/videos.ts';
import { daysAgo } from '../demo/moments.ts';
import { page } from '../server/pages.ts';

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

/** The page on which a video is watched. YouTube has none for those of the demo. */
export function watchPage(url: URL): Response {
  const key = url.searchParams.get('v') ?? '';
  if (!titleOfVideo(key) && !key.startsWith('demo')) {
    return Response.redirect(`https://www.youtube.com/watch?v=${encodeURIComponent(key)}`);
  }
  return page(
    'Demo video',
    '<p>This title is invented, so it has no video. Those of real titles open on YouTube.</p><p><a href="/">Open the app</a></p>',
  );
}
