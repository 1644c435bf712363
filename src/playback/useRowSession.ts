import { showSession, useLiveSession } from './liveSessions';
import { startPlayback, stopPlayback } from './playback';
import { type PlaybackSession, sessionIsForEpisode } from './session';

type Row = {
  id: string;
  isFilm?: boolean;
  /** The episode that a series row shows as up next. */
  season?: number | null;
  episode?: number | null;
};

/** The timed viewing that a row's own controls show. */
export function useRowSession({ id, isFilm, season, episode }: Row) {
  const live = useLiveSession(id);
  const isOfRow = (session: PlaybackSession) =>
    isFilm || sessionIsForEpisode(session, season, episode);

  /** Takes the play button's result; throws when the up next can't be started. */
  async function changeSession(session: PlaybackSession | null): Promise<void> {
    if (!session || isOfRow(session)) {
      showSession(id, session);
      return;
    }
    // Play resumed the viewing of an episode ticked by hand since: that one ends, the up next starts.
    await stopPlayback(session.id);
    const started = await startPlayback(id);
    if (!started.ok) throw new Error(started.error);
    showSession(id, started.session);
  }

  return { session: live && isOfRow(live) ? live : null, changeSession };
}
