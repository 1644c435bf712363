import { useFocusLoad } from '@/core/useFocusLoad';
import { fetchAskAiAccess } from '@/taste/aiAccess';

/** The `enabled` flag of a screen's ask-AI buttons, read at each focus. */
export function useAskAiAccess(): boolean {
  return useFocusLoad(fetchAskAiAccess).data ?? false;
}
