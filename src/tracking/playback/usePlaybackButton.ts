import { useEffect, useEffectEvent, useRef, useState } from 'react';

import { errorMessage } from '@/core/errorMessage';
import { useTranslation } from '@/i18n/useTranslation';
import { lightImpact } from '@/platform/haptics';

import { completePlayback } from './completePlayback';
import { pausePlayback, type PlaybackResult, resumePlayback, startPlayback } from './playback';
import type { RowPlaybackButtonProps } from './RowPlaybackButton';
import { secondsUntilComplete } from './session';

/** The longest delay that a timer keeps; a longer one would fire at once. */
const LONGEST_TIMER_MS = 2 ** 31 - 1;

/** State and actions of a play button. */
export function usePlaybackButton({
  watchlistId,
  session,
  onChange,
  onTicked,
}: RowPlaybackButtonProps) {
  const { t } = useTranslation();
  const [busy, setBusy] = useState(false);
  const [error, setError] = useState('');
  const completing = useRef<string>(undefined);

  const complete = useEffectEvent(async (id: string) => {
    if (completing.current === id) return;
    completing.current = id;
    const result = await completePlayback(id);
    if (!result.ok) {
      completing.current = undefined;
      return;
    }
    onChange(null);
    if (result.ticked) onTicked?.();
  });

  useEffect(() => {
    if (session?.state !== 'playing') return;
    const delay = Math.min(secondsUntilComplete(session) * 1000, LONGEST_TIMER_MS);
    const timer = setTimeout(() => void complete(session.id), delay);
    return () => clearTimeout(timer);
  }, [session]);

  function act(): Promise<PlaybackResult> {
    if (!session) return startPlayback(watchlistId);
    return session.state === 'playing' ? pausePlayback(session.id) : resumePlayback(session.id);
  }

  async function press() {
    if (busy) return;
    setBusy(true);
    setError('');
    lightImpact();
    try {
      const result = await act();
      if (result.ok) await onChange(result.session);
      else setError(result.error);
    } catch (failure) {
      setError(errorMessage(failure) || t('playback.error.generic'));
    } finally {
      setBusy(false);
    }
  }

  return { busy, error, press };
}
