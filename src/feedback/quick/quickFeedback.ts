import { captureUser } from '@/core/account/userChange';
import { getQuickFeedbackPromptEnabled } from '@/feedback/promptFlags';

import {
  type QuickFeedbackItem,
  quickFeedbackFromTvTick,
  type StoredTick,
  type TickedTitle,
} from './items';
import { navigateToQuickFeedback, type QuickFeedbackCallbacks } from './navigateToQuickFeedback';
import {
  cancelExpectedQuickFeedback,
  expectQuickFeedback,
  getCachedQuickFeedbackPromptEnabled,
  isQuickFeedbackOpen,
  notifyQuickFeedbackClosed,
  setCachedQuickFeedbackPromptEnabled,
} from './openState';

type OpenQuickFeedback = (
  item: QuickFeedbackItem,
  options?: QuickFeedbackCallbacks,
) => Promise<void>;

async function isPromptEnabled(): Promise<boolean> {
  const isSameUser = captureUser();
  const read = await getQuickFeedbackPromptEnabled();
  if (!read.success) return getCachedQuickFeedbackPromptEnabled() ?? true;
  if (isSameUser()) setCachedQuickFeedbackPromptEnabled(read.data);
  return read.data;
}

/** Asks for a quick reaction, unless the member has turned the prompt off. */
export const openQuickFeedback: OpenQuickFeedback = async (item, options = {}) => {
  const tmdbId = Number(item.tmdbId);
  const isValid = Number.isFinite(tmdbId) && Boolean(item.mediaType);
  const isSameUser = captureUser();
  if (isValid) expectQuickFeedback();
  const isEnabled = isValid && (await isPromptEnabled());
  if (isEnabled && isSameUser()) return navigateToQuickFeedback({ ...item, tmdbId }, options);
  cancelExpectedQuickFeedback();
  options.onClosed?.();
};

/** Reports the prompt as closed, so that rewards no longer wait for it. */
export function closeQuickFeedback(): void {
  if (isQuickFeedbackOpen()) notifyQuickFeedbackClosed();
}

/** Asks about a ticked episode; only a tick that is stored gets a prompt. */
export function openTvTickQuickFeedback(
  open: OpenQuickFeedback,
  row: TickedTitle,
  phase: 'optimistic' | 'confirmed',
  tick: StoredTick | null = null,
): void {
  const isEpisode = row.media_type === 'tv' && row.up_next_season && row.up_next_episode;
  if (isEpisode && phase === 'confirmed' && tick) void open(quickFeedbackFromTvTick(row, tick));
}

/** The prompt that a screen hands to `useEpisodeQuickCheck`. */
export function askAboutTick(row: TickedTitle, tick: StoredTick): void {
  openTvTickQuickFeedback(openQuickFeedback, row, 'confirmed', tick);
}
