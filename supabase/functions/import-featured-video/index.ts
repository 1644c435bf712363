import { durationSeconds, matchScore, parseVideoTitle, youtubeKey } from './video.ts';
import { backend } from '../_shared/backend.ts';
import { readChosenTitle } from '../_shared/chosenTitle.ts';
import { AdminError, type Fields, forAdmins } from '../_shared/members.ts';
import { readSource } from '../_shared/sources.ts';
import { readTmdb, type TmdbTitle } from '../_shared/tmdb.ts';

const SWITCHES = ['is_active', 'display_on_home', 'featured', 'pin_featured'];
const MOST_CANDIDATES = 6;

type YoutubeVideo = {
  snippet: {
    title: string;
    channelTitle?: string;
    publishedAt?: string;
    thumbnails?: { high?: { url: string } };
  };
  contentDetails?: { duration?: string };
};

type Video = Awaited<ReturnType<typeof readVideo>>;

const videos = () => backend.from('featured_videos');
const reviews = () => backend.from('featured_videos_needs_review');

/** Only the key of a link is used, so nothing but YouTube's API is ever requested. */
async function readVideo(link: unknown) {
  const key = youtubeKey(link);
  if (!key) throw new AdminError('This is not a link to a YouTube video.');
  const api = Deno.env.get('YOUTUBE_API_URL') || 'https://www.googleapis.com/youtube/v3';
  const found = await readSource<{ items?: YoutubeVideo[] }>(
    `${api}/videos?part=snippet,contentDetails&id=${key}`,
    { headers: { 'x-goog-api-key': Deno.env.get('YOUTUBE_API_KEY') ?? '' } },
  );
  const [video] = found?.items ?? [];
  if (!video) throw new AdminError('YouTube has no such video, or it is private.');
  return {
    youtube_key: key,
    youtube_url: `https://www.youtube.com/watch?v=${key}`,
    raw_title: video.snippet.title,
    channel_title: video.snippet.channelTitle ?? null,
    published_at: video.snippet.publishedAt ?? null,
    thumbnail_url: video.snippet.thumbnails?.high?.url ?? null,
    duration: durationSeconds(video.contentDetails?.duration),
    category: parseVideoTitle(video.snippet.title).category,
  };
}

async function findCandidates(videoTitle: string) {
  const wanted = parseVideoTitle(videoTitle);
  const path = `/search/multi?query=${encodeURIComponent(wanted.name)}&include_adult=false`;
  const found = wanted.name ? await readTmdb<{ results?: TmdbTitle[] }>(path) : null;
  return (found?.results ?? [])
    .filter((hit) => hit.media_type === 'movie' || hit.media_type === 'tv')
    .map((hit) => ({
      tmdb_id: hit.id,
      media_type: hit.media_type,
      title: hit.title ?? hit.name,
      score: matchScore(wanted, hit),
    }))
    .sort((one, other) => other.score - one.score)
    .slice(0, MOST_CANDIDATES);
}

/** Saves the video under a title and closes its review. A video imported before keeps its switches. */
async function feature(video: Video, { media_type, tmdb_id }: Fields) {
  const title = await readChosenTitle(media_type, tmdb_id);
  const { youtube_key, youtube_url, published_at, thumbnail_url, duration, category } = video;
  const row = {
    ...{ youtube_key, youtube_url, published_at, thumbnail_url, duration, category },
    tmdb_id: title.id,
    media_type: title.media_type,
    title: video.raw_title,
    published_channel: video.channel_title,
    poster_path: title.poster_path ?? null,
    backdrop_path: title.backdrop_path ?? null,
  };
  const saved = videos().upsert(row, { onConflict: 'youtube_key' });
  const { data } = await saved.select().single().throwOnError();
  await reviews().delete().eq('youtube_key', youtube_key).throwOnError();
  return data;
}

function idOf(value: unknown): string {
  if (typeof value === 'string' && /^[0-9a-f-]{36}$/.test(value)) return value;
  throw new AdminError('The id is not valid.');
}

Deno.serve(
  forAdmins({
    async import({ youtube_url }) {
      const video = await readVideo(youtube_url);
      const known = videos().select('tmdb_id, media_type').eq('youtube_key', video.youtube_key);
      const { data: earlierMatch } = await known.maybeSingle().throwOnError();
      const candidates = earlierMatch ? [] : await findCandidates(video.raw_title);
      // Two titles of the same name need an admin's eye too.
      const exact = candidates.filter(({ score }) => score === 1);
      const match = earlierMatch ?? (exact.length === 1 ? exact[0] : null);
      if (match) return { status: 'matched', record: await feature(video, match) };

      const reason = candidates.length > 0 ? 'low_confidence' : 'no_tmdb_match';
      const review = { ...video, reason, candidate_matches: candidates };
      const saved = reviews().upsert(review, { onConflict: 'youtube_key' });
      const { data } = await saved.select().single().throwOnError();
      return { status: 'needs_review', record: data };
    },

    async resolve_review(body) {
      const open = reviews().select().eq('id', idOf(body.review_id));
      const { data: review } = await open.maybeSingle().throwOnError();
      if (!review) throw new AdminError('This review is no longer open. Pull to refresh.');
      const category = typeof body.category === 'string' ? body.category : review.category;
      return { record: await feature({ ...review, category }, body) };
    },

    async dismiss_review({ review_id }) {
      await reviews().delete().eq('id', idOf(review_id)).throwOnError();
      return {};
    },

    async update_video({ video_id, patch }) {
      const [[field, value] = [''], ...others] = Object.entries(patch ?? {});
      if (!SWITCHES.includes(field) || typeof value !== 'boolean' || others.length > 0) {
        throw new AdminError('A change must set exactly one switch.');
      }
      const saved = videos()
        .update({ [field]: value })
        .eq('id', idOf(video_id));
      const { data } = await saved.select().maybeSingle().throwOnError();
      if (!data) throw new AdminError('This video no longer exists.');
      return { record: data };
    },
  }),
);
