import { useEffect, useEffectEvent } from 'react';

import { useAction } from '@/core/writing/useAction';
import { useTranslation } from '@/i18n/useTranslation';
import { lightImpact } from '@/platform/haptics';

import { completePlayback } from './completePlayback';
import {
  fetchPlaybackMap,
  pausePlayback,
  type PlaybackResult,
  resumePlayback,
  startPlayback,
} from './playback';
import type { RowPlaybackButtonProps } from './RowPlaybackButton';
import { secondsUntilComplete } from './session';

/** The longest delay that a timer supports; a longer one would fire at once. */
const LONGEST_TIMER_MS = 2 ** 31 - 1;
const FIRST_RETRY_MS = 5_000;
const LONGEST_RETRY_MS = 60_000;

/** State and actions of a play button. */
export function usePlaybackButton({
  watchlistId,
  session,
  onChange,
  onTicked,
}: RowPlaybackButtonProps) {
  const { t } = useTranslation();

  const onCompleted = useEffectEvent((id: string, ticked: boolean) => {
    if (session?.id === id) void onChange(null);
    if (ticked) onTicked?.();
  });

  useEffect(() => {
    if (session?.state !== 'playing') return;
    const { id } = session;
    let isArmed = true;
    let timer: ReturnType<typeof setTimeout>;
    function arm(delayMs: number, retryMs: number) {
      timer = setTimeout(async () => {
        const result = await completePlayback(id);
        if (result.ok) onCompleted(id, result.ticked);
        else if (isArmed) arm(retryMs, Math.min(retryMs * 2, LONGEST_RETRY_MS));
      }, delayMs);
    }
    arm(Math.min(secondsUntilComplete(session) * 1000, LONGEST_TIMER_MS), FIRST_RETRY_MS);
    return () => {
      isArmed = false;
      clearTimeout(timer);
    };
  }, [session]);

  function toggle(): Promise<PlaybackResult> {
    if (!session) return startPlayback(watchlistId);
    return session.state === 'playing' ? pausePlayback(session.id) : resumePlayback(session.id);
  }

  /**
   * A lost response or another device may have changed the session, and every further press would
   * fail. Resolves to whether the stored session is in the state that the press asked for.
   */
  async function showStoredSession(): Promise<boolean> {
    const sessions = session && (await fetchPlaybackMap().catch(() => null));
    if (!sessions) return false;
    const stored = sessions.get(watchlistId);
    const live = stored?.id === session.id ? stored : null;
    if (live?.state === session.state) return false;
    await onChange(live);
    return live !== null;
  }

  const press = useAction(
    async () => {
      lightImpact();
      const result = await toggle();
      if (result.ok) await onChange(result.session);
      else if (!(await showStoredSession())) throw new Error(result.error);
    },
    { tag: '[playback] button:' },
  );

  const error = press.error === null ? '' : press.error || t('playback.error.generic');
  return { busy: press.isBusy, error, press: () => press.run() };
}
