import { useEffect, useRef, useState } from 'react';

import { type Result, unwrap } from '@/core/backend/result';
import { createOwnWrites } from '@/core/writing/ownWrites';

type Likeable = { id: string; viewer_has_liked?: boolean; like_count?: number };

/** The viewer's likes of posts and comments. */
const likes = createOwnWrites<string, boolean>();

export const onLikeChange = likes.subscribe;

/** The post or comment with the viewer's like, or without it. */
export function withLike<Item extends Likeable>(item: Item, liked: boolean): Item {
  if (!!item.viewer_has_liked === liked) return item;
  const count = (item.like_count ?? 0) + (liked ? 1 : -1);
  return { ...item, viewer_has_liked: liked, like_count: Math.max(0, count) };
}

/** Reads posts or comments, and adds the likes that the response lacks. */
export async function readWithLikes<Item extends Likeable>(read: () => PromiseLike<Item[]>) {
  const missingLikes = likes.startRead();
  const items = await read();
  const missing = missingLikes();
  return items.map((item) => withLike(item, missing.get(item.id) ?? !!item.viewer_has_liked));
}

/** A like that shows at once. Taps are saved in order; a failed last one returns to the saved state. */
export function useLike(
  initial: Likeable,
  save: (liked: boolean) => Promise<Result<unknown>>,
  onSaved?: () => void,
) {
  const [atStart] = useState(initial);
  const [liked, setLiked] = useState(!!atStart.viewer_has_liked);
  // A second tap may come before the next render.
  const latest = useRef(liked);
  useEffect(
    () =>
      onLikeChange(({ key, value }) => {
        if (key !== atStart.id) return;
        latest.current = value;
        setLiked(value);
      }),
    [atStart],
  );

  async function toggle() {
    const wanted = !latest.current;
    const change = { value: wanted, stored: !wanted };
    try {
      await likes.send(atStart.id, change, async () => unwrap(await save(wanted)));
    } catch {
      // The service has logged it, and the like is back in its saved state.
      return;
    }
    if (latest.current === wanted) onSaved?.();
  }

  return { liked, count: withLike(atStart, liked).like_count ?? 0, toggle };
}
