/** Routes that show a plain page for now. Whoever builds such a screen takes its name off the list. */
const TO_COME = new Set(['EpisodeDetail', 'EpisodeRatings', 'PersonDetail', 'GoalHome']);

/** Whether a route has its screen. Until then, what would only lead there stays out of sight. */
export function hasScreen(route: string): boolean {
  return !TO_COME.has(route);
}
