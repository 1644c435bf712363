import { useRef, useState } from 'react';

import { createQueue } from '@/core/queue';
import type { Result } from '@/core/result';
import { captureUser } from '@/core/userChange';

type Likeable = { viewer_has_liked?: boolean; like_count?: number };

/** A like that shows at once. Taps are saved in order; a failed last one returns to the saved state. */
export function useLike(
  initial: Likeable,
  save: (liked: boolean) => Promise<Result<unknown>>,
  onSaved?: (saved: Required<Likeable>) => void,
) {
  const [atStart] = useState(initial);
  const [liked, setLiked] = useState(!!atStart.viewer_has_liked);
  const [enqueue] = useState(createQueue);
  const taps = useRef({ count: 0, wanted: liked, saved: liked });

  const countWhen = (isLiked: boolean) =>
    Math.max(0, (atStart.like_count ?? 0) + Number(isLiked) - Number(!!atStart.viewer_has_liked));

  async function toggle() {
    const isSameUser = captureUser();
    const wanted = !taps.current.wanted;
    const count = taps.current.count + 1;
    taps.current = { ...taps.current, count, wanted };
    setLiked(wanted);
    const isSaved = await enqueue(async () => isSameUser() && (await save(wanted)).success);
    if (isSaved) taps.current.saved = wanted;
    if (count !== taps.current.count) return;
    taps.current.wanted = taps.current.saved;
    setLiked(taps.current.saved);
    if (isSaved) onSaved?.({ viewer_has_liked: wanted, like_count: countWhen(wanted) });
  }

  return { liked, count: countWhen(liked), toggle };
}
