import { useState } from 'react';

import { startPlayback, stopPlayback } from './playback';
import { type PlaybackSession, sessionIsForEpisode, shouldAdoptSession } from './session';

type Row = {
  id: string;
  isFilm?: boolean;
  /** The episode that a series row shows as up next. */
  season?: number | null;
  episode?: number | null;
};

type Session = PlaybackSession | null | undefined;

const versionOf = (session: Session) =>
  session ? `${session.id}:${session.state}:${session.updatedAt}` : 'none';

/**
 * The timed viewing that a row's own controls show. The screen lists sessions only now and then, so an
 * older copy from there never replaces what the controls have just produced.
 */
export function useRowSession({ id, isFilm, season, episode }: Row, listed: Session) {
  const [local, setLocal] = useState({ session: listed, listed: versionOf(listed) });
  if (local.listed !== versionOf(listed)) {
    const session = shouldAdoptSession(local.session, listed) ? listed : local.session;
    setLocal({ session, listed: versionOf(listed) });
  }
  const setSession = (session: Session) => setLocal((current) => ({ ...current, session }));

  const isOfRow = (session: Session) => isFilm || sessionIsForEpisode(session, season, episode);

  /** Takes the play button's result; throws when the up next can't be started. */
  async function changeSession(session: PlaybackSession | null): Promise<void> {
    if (!session || isOfRow(session)) {
      setSession(session);
      return;
    }
    // Play resumed the viewing of an episode ticked by hand since: that one ends, the up next starts.
    await stopPlayback(session.id);
    const started = await startPlayback(id);
    if (!started.ok) throw new Error(started.error);
    setSession(started.session);
  }

  // The list's copy when both are equal: each reload then re-arms the button's timer.
  const latest = versionOf(local.session) === versionOf(listed) ? listed : local.session;
  const session = isOfRow(latest) ? latest : null;
  return { session, changeSession };
}
