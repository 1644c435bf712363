import { useRef, useState } from 'react';

import { onUserChange } from '@/core/account/userChange';
import { unwrap } from '@/core/backend/result';
import { createMemoryCache } from '@/core/loading/memoryCache';
import { useLoad } from '@/core/loading/useLoad';
import { useAction } from '@/core/writing/useAction';
import { useRetryId } from '@/core/writing/useRetryId';

import { addFeedComment, getFeedPostComments } from './feedService';
import { type FeedComment, type FeedPost, type FeedUser, withoutIsolates } from './posts';
import { readWithLikes } from './useLike';

/**
 * The last comments of each post. A card that scrolls back into the list starts with them: if it grew only
 * then, it would push the list's window away from itself, leave, and come back without end.
 */
const lastComments = createMemoryCache<FeedComment[]>({ capacity: 200 });
onUserChange(lastComments.clear);

const UNKNOWN_VIEWER: FeedUser = { display_name: 'You', username: null, avatar_url: null };

export const isTemporary = (comment: FeedComment) => comment.id.startsWith('temp-');

function optimisticComment(body: string, viewer: FeedUser | null): FeedComment {
  return {
    id: `temp-${Date.now()}`,
    body,
    created_at: new Date().toISOString(),
    user: viewer ?? UNKNOWN_VIEWER,
  };
}

/** The comments of one post and the text being typed, shared by its card and its sheet. */
export function usePostComments(post: FeedPost, viewer: FeedUser | null, onSent: () => void) {
  const [countAtStart] = useState(post.comment_count);
  const [text, setText] = useState('');
  /** Sent from here, and not yet part of a loaded list. */
  const [pending, setPending] = useState<FeedComment[]>([]);
  const withId = useRetryId();
  const skipsFirstLoad = useRef(!countAtStart);
  /** A load that began before a comment was stored lacks it. */
  const isStored = useRef(false);

  const load = useLoad(
    async () => {
      const isSkipped = skipsFirstLoad.current;
      skipsFirstLoad.current = false;
      return isSkipped ? [] : readWithLikes(async () => unwrap(await getFeedPostComments(post.id)));
    },
    {
      tag: '[feed] comments failed:',
      initial: lastComments.get(post.id),
      onLoad(comments) {
        lastComments.set(post.id, comments);
        if (isStored.current) setPending([]);
      },
    },
  );

  const sending = useAction(
    async (body: string) => {
      isStored.current = false;
      await withId(body, async (id) => unwrap(await addFeedComment(post.id, body, id)));
      isStored.current = true;
      await load.reload();
    },
    {
      tag: '[feed] comment failed:',
      optimistic(body) {
        const comment = optimisticComment(body, viewer);
        setPending((shown) => [...shown, comment]);
        setText('');
        return () => {
          setPending((shown) => shown.filter((one) => one !== comment));
          setText(body);
        };
      },
      onSuccess: onSent,
    },
  );

  return {
    list: [...(load.data ?? []), ...pending],
    count: (load.data?.length ?? countAtStart) + pending.length,
    isLoading: load.isLoading,
    error: load.error,
    reload: load.reload,
    text,
    setText,
    isSending: sending.isBusy,
    sendError: sending.error,
    send() {
      const body = withoutIsolates(text).trim();
      if (body) void sending.run(body);
    },
  };
}

export type PostComments = ReturnType<typeof usePostComments>;
