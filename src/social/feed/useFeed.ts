import { useEffect, useState } from 'react';

import { getLocalUserId } from '@/core/account/currentUser';
import { unwrap } from '@/core/backend/result';
import { createFreshnessGate, type FreshnessGate } from '@/core/loading/freshness';
import { useFocusLoad } from '@/core/loading/useFocusLoad';
import { useLoad } from '@/core/loading/useLoad';
import { usePagedFocusLoad } from '@/core/loading/usePagedLoad';
import { HOUR_MS } from '@/core/values/calendarDay';
import { useFollowStates } from '@/social/follows/useFollowStates';

import {
  FEED_PAGE_SIZE,
  getCommunityFeed,
  getCommunityInsights,
  getFollowingFeed,
  getViewerProfile,
} from './feedService';
import { feedDiversityTail, type FeedPost, isFeedWorthyContent } from './posts';
import { buildFeedTimeline, COMMUNITY_INSIGHT_MIN_COUNT } from './timeline';
import { onLikeChange, readWithLikes, withLike } from './useLike';

export type FeedTab = 'foryou' | 'following';

type Cursor = { before: string; recentUserIds: string[] };

/** One tab's posts; they stay while the other tab shows. An empty tab loads anew when it opens. */
function useTabPosts(tab: FeedTab, isActive: boolean, freshness: FreshnessGate) {
  const [opened, setOpened] = useState({ isActive, count: 0 });
  const getPage = tab === 'following' ? getFollowingFeed : getCommunityFeed;
  const posts = usePagedFocusLoad<FeedPost, Cursor>(
    async ({ cursor }) => {
      const rows = await readWithLikes(async () => unwrap(await getPage(cursor)));
      const items = rows.filter((post) =>
        isFeedWorthyContent({ ...post, activityType: post.activity_type }),
      );
      const last = items.at(-1);
      return {
        items,
        hasMore: rows.length >= FEED_PAGE_SIZE,
        cursor: last && { before: last.created_at, recentUserIds: feedDiversityTail(items) },
      };
    },
    {
      tag: '[feed] load failed:',
      idOf: (post) => post.id,
      key: opened.count,
      isActive,
      onForeground: freshness.isStale,
      onLoad: () => freshness.markSynced(),
      // The community is never silent, but the viewer may follow nobody any more.
      merge: (shown, loaded) => (loaded.length || tab === 'following' ? loaded : shown),
    },
  );
  if (opened.isActive !== isActive) {
    const count = opened.count + Number(isActive && !posts.items.length);
    setOpened({ isActive, count });
  }
  // A card keeps the like that it starts with, so the other tab's copy must not be stale.
  useEffect(() =>
    onLikeChange(({ key, value }) =>
      posts.setItems((shown) =>
        shown.map((post) => (post.id === key ? withLike(post, value) : post)),
      ),
    ),
  );
  return posts;
}

export function useFeed() {
  const [tab, setTab] = useState<FeedTab>('foryou');
  const isForYou = tab === 'foryou';
  // New posts can push away a card with a comment being typed, so a short look at another app changes nothing.
  const [freshness] = useState(() => createFreshnessGate({ ttlMs: HOUR_MS }));
  const forYou = useTabPosts('foryou', isForYou, freshness);
  const following = useTabPosts('following', !isForYou, freshness);
  const posts = isForYou ? forYou : following;
  const insights = useFocusLoad(
    async () => unwrap(await getCommunityInsights({ minCount: COMMUNITY_INSIGHT_MIN_COUNT })),
    {
      tag: '[feed] insights failed:',
      initial: [],
      isActive: isForYou,
      onForeground: freshness.isStale,
    },
  );
  const viewerId = useLoad(getLocalUserId).data;
  const viewer = useLoad(getViewerProfile, {
    tag: '[feed] viewer profile failed:',
    initial: null,
  }).data;

  /** Further down, new posts at the top would only push away those in view. */
  function reloadAfterWrite() {
    if (posts.items.length <= FEED_PAGE_SIZE) void posts.reload();
  }

  return {
    tab,
    setTab,
    posts,
    timeline: buildFeedTimeline(posts.items, isForYou ? insights.data : []),
    viewerId,
    viewer,
    follows: useFollowStates(posts.items.map((post) => post.user_id)),
    refresh() {
      void posts.refresh();
      if (isForYou) void insights.reload();
    },
    /**
     * A card keeps the counts that it starts with, so the other tab's copy must not be stale. New
     * posts can push a card off the first page, which would close its open sheet.
     */
    changePost(postId: string, change: Partial<FeedPost>, reloads = true) {
      for (const { setItems } of [forYou, following]) {
        setItems((shown) =>
          shown.map((post) => (post.id === postId ? { ...post, ...change } : post)),
        );
      }
      if (reloads) reloadAfterWrite();
    },
    /** A reload that brings nothing keeps the list, so a hidden post is taken out first. */
    removePost(postId: string) {
      posts.setItems((shown) => shown.filter((post) => post.id !== postId));
      reloadAfterWrite();
    },
  };
}
