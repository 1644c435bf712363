import { useState } from 'react';

import { useErrorLine } from '@/admin/AdminFrame';
import { callAdminFunction } from '@/admin/callAdminFunction';
import type { Row } from '@/core/backend/database';
import { supabase } from '@/core/backend/supabase';
import { useFocusLoad } from '@/core/loading/useFocusLoad';
import { useAction } from '@/core/writing/useAction';
import { writeOrConfirm } from '@/core/writing/writeOrConfirm';

export type Video = Row<'featured_videos'>;
export type FeaturedVideoReviewRow = Row<'featured_videos_needs_review'>;
export type VideoSwitch = 'is_active' | 'display_on_home' | 'featured' | 'pin_featured';
export type TitleKey = { tmdb_id: number; media_type?: string };

type Imported =
  { status: 'matched'; record: Video } | { status: 'needs_review'; record: FeaturedVideoReviewRow };

const NO_LISTS = { videos: [] as Video[], reviews: [] as FeaturedVideoReviewRow[] };

async function loadLists(): Promise<typeof NO_LISTS> {
  const newest = ['created_at', { ascending: false }] as const;
  const [videos, reviews] = await Promise.all([
    supabase
      .from('featured_videos')
      .select()
      .order(...newest)
      .limit(20)
      .throwOnError(),
    supabase
      .from('featured_videos_needs_review')
      .select()
      .order(...newest)
      .limit(20)
      .throwOnError(),
  ]);
  return { videos: videos.data, reviews: reviews.data };
}

const call = <Response = { record: Video }>(action: string, fields: object) =>
  callAdminFunction<Response>('import-featured-video', { action, ...fields });

async function saveSwitch({ id }: Video, field: VideoSwitch, value: boolean): Promise<boolean> {
  await call('update_video', { video_id: id, patch: { [field]: value } });
  return value;
}

/** A repeat is refused, as the review is closed by then, so the video itself is looked for. */
export function resolveReview(
  { id, youtube_key, category }: FeaturedVideoReviewRow,
  { tmdb_id, media_type }: TitleKey,
) {
  return writeOrConfirm(
    () => call('resolve_review', { review_id: id, tmdb_id, media_type, category }),
    async () => {
      const videos = supabase.from('featured_videos').select().match({ youtube_key, tmdb_id });
      const [record] = (await videos.throwOnError()).data;
      return record && { record };
    },
  );
}

/** A video that was imported before moves up instead of being listed twice. */
const onTop = <Item extends { id: string }>(item: Item, list: Item[]) => [
  item,
  ...list.filter(({ id }) => id !== item.id),
];

export const switchKey = (video: Video, field: VideoSwitch) => `${video.id}:${field}`;

/** The two lists of the import screen and the four actions on them. */
export function useVideoImport(enabled: boolean) {
  const error = useErrorLine();
  const lists = useFocusLoad(loadLists, {
    enabled,
    tag: '[AdminImport] load failed:',
    initial: NO_LISTS,
    onLoad: error.clear,
    onError: error.showOr("Couldn't load the videos"),
  });
  const [url, setUrl] = useState('');
  const [result, setResult] = useState<Imported | null>(null);

  const addVideo = (video: Video) =>
    lists.setData(({ videos, reviews }) => ({
      videos: onTop(video, videos),
      reviews: reviews.filter((review) => review.youtube_key !== video.youtube_key),
    }));

  const handleImport = useAction(() => call<Imported>('import', { youtube_url: url.trim() }), {
    optimistic() {
      error.clear();
      setResult(null);
    },
    onSuccess(imported) {
      setResult(imported);
      // The next link may have been pasted meanwhile.
      setUrl((typed) => (typed === url ? '' : typed));
      if (imported.status === 'matched') addVideo(imported.record);
      else lists.setData((shown) => ({ ...shown, reviews: onTop(imported.record, shown.reviews) }));
    },
    onError: error.showOr('Import failed'),
  });

  const handleResolve = useAction(resolveReview, {
    keyOf: (review) => review.id,
    optimistic: error.clear,
    onSuccess: ({ record }) => addVideo(record),
    onError: error.announceOr("Couldn't resolve this item"),
  });

  const handleDismiss = useAction((id: string) => call('dismiss_review', { review_id: id }), {
    keyOf: (id) => id,
    optimistic: error.clear,
    onSuccess: (_response, id) =>
      lists.setData((shown) => ({
        ...shown,
        reviews: shown.reviews.filter((row) => row.id !== id),
      })),
    onError: error.announceOr("Couldn't discard this item"),
  });

  // Only the one field changes, so that another switch of the video that is being saved stays.
  const setSwitch = ({ id }: Video, field: VideoSwitch, value: boolean) =>
    lists.setData((shown) => ({
      ...shown,
      videos: shown.videos.map((video) => (video.id === id ? { ...video, [field]: value } : video)),
    }));

  const handleToggle = useAction(
    (video: Video, field: VideoSwitch) => saveSwitch(video, field, !video[field]),
    {
      keyOf: switchKey,
      optimistic(video, field) {
        setSwitch(video, field, !video[field]);
        return () => setSwitch(video, field, video[field]);
      },
      onSuccess: (stored, video, field) => setSwitch(video, field, stored),
      onError: error.announceOr("Couldn't update this video"),
    },
  );

  const actions = { handleImport, handleResolve, handleDismiss, handleToggle };
  return { lists, url, setUrl, result, error, ...actions };
}
