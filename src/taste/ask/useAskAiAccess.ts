import { useFocusLoad } from '@/core/loading/useFocusLoad';
import { MINUTE_MS } from '@/core/values/calendarDay';
import { fetchAskAiAccess } from '@/taste/aiAccess';

/**
 * The `enabled` flag of a screen's ask-AI buttons. Read on focus, but at most once a minute: the
 * prompt after each tick focuses the screen again.
 */
export function useAskAiAccess(): boolean {
  const access = useFocusLoad(fetchAskAiAccess, {
    tag: '[taste] ask-AI access failed:',
    gate: { ttlMs: MINUTE_MS },
  });
  return access.data ?? false;
}
