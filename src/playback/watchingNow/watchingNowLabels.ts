import {
  type WatchingNowGroup,
  watchingNowRemainingSeconds,
  type WatchingNowViewer,
} from './watchingNow';

export function watchingNowViewerName(viewer: WatchingNowViewer): string {
  return viewer.username || viewer.displayName || 'Someone';
}

/** "S2E5", null unless both numbers are above 0. */
export function watchingNowEpisodeCode(
  season: number | null | undefined,
  episode: number | null | undefined,
): string | null {
  return (season ?? 0) > 0 && (episode ?? 0) > 0 ? `S${season}E${episode}` : null;
}

/** "finishing", "25m left", "1h 5m left". */
export function formatWatchingNowRemaining(seconds: number): string {
  if (seconds < 60) return 'finishing';
  const minutes = Math.ceil(Math.floor(seconds) / 60);
  if (minutes < 60) return `${minutes}m left`;
  const hours = Math.floor(minutes / 60);
  return minutes % 60 ? `${hours}h ${minutes % 60}m left` : `${hours}h left`;
}

/** "Ada", "Ada & Bo", "Ada +2". */
export function watchingNowNamesLabel({ viewers }: WatchingNowGroup): string {
  const names = viewers.map(watchingNowViewerName);
  return names.length > 2 ? `${names[0]} +${names.length - 1}` : names.join(' & ');
}

/** No screen calls this. @public */
export function watchingNowStatusLabel({ watcherCount }: WatchingNowGroup): string {
  return watcherCount > 1 ? `${watcherCount} watching now` : 'watching now';
}

/** No screen calls this. @public */
export function watchingNowTogetherLabel({ isGroup, watcherCount }: WatchingNowGroup): string {
  return isGroup ? `${watcherCount} together` : '';
}

/** "S2E5 · 25m left". */
function watchingNowMetaLine(group: WatchingNowGroup, now = Date.now()): string {
  const [first] = group.viewers;
  const remaining = first ? watchingNowRemainingSeconds(first, now) : group.remainingSeconds;
  const code = watchingNowEpisodeCode(group.season, group.episode);
  return [code, formatWatchingNowRemaining(remaining)].filter(Boolean).join(' · ');
}

/** No screen calls this. @public */
export function watchingNowAccessibilityLabel(
  group: WatchingNowGroup | null | undefined,
  now = Date.now(),
): string {
  if (!group) return '';
  const verb = group.isGroup ? 'are watching' : 'is watching';
  return `${watchingNowNamesLabel(group)} ${verb} ${group.title}, ${watchingNowMetaLine(group, now)}`;
}
