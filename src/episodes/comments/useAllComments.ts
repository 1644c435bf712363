import { useEffect, useRef, useState } from 'react';

import type { MediaType, Row } from '@/core/database';
import { supabase } from '@/core/supabase';
import { addAuthors, type Authors } from '@/episodes/authors';

const PAGE_SIZE = 30;

export type ListedComment = Pick<
  Row<'comments'>,
  'id' | 'user_id' | 'body' | 'created_at' | 'season' | 'episode'
>;

/** Every comment of a title, newest first, page by page. The caller has a key for each title. */
export function useAllComments(tmdbId: number, mediaType: MediaType) {
  const [comments, setComments] = useState<ListedComment[]>([]);
  const [authors, setAuthors] = useState<Authors>({});
  const [isLoading, setLoading] = useState(true);
  const [isLoadingMore, setLoadingMore] = useState(false);
  const [hasMore, setHasMore] = useState(false);
  /** New comments shift the pages, so rows may come twice; this counts them as received. */
  const received = useRef(0);

  async function loadPage() {
    const start = received.current;
    const { data } = await supabase
      .from('comments')
      .select('id, user_id, body, created_at, season, episode')
      .eq('tmdb_id', tmdbId)
      .eq('media_type', mediaType)
      .order('created_at', { ascending: false })
      .range(start, start + PAGE_SIZE - 1);
    if (!data) return;
    received.current += data.length;
    const writers = data.map((comment) => comment.user_id);
    setAuthors(await addAuthors(authors, writers, '[Comments]'));
    setHasMore(data.length === PAGE_SIZE);
    setComments((shown) => {
      const ids = new Set(shown.map((comment) => comment.id));
      return [...shown, ...data.filter((comment) => !ids.has(comment.id))];
    });
  }

  async function loadMore() {
    setLoadingMore(true);
    await loadPage();
    setLoadingMore(false);
  }

  useEffect(() => {
    void loadPage().finally(() => setLoading(false));
    // Once: another title gets a section of its own.
    // eslint-disable-next-line react-hooks/exhaustive-deps
  }, []);

  return { comments, authors, isLoading, isLoadingMore, hasMore, loadMore };
}
