import type { RouteName } from './routes';

/** Routes that show a plain page for now. Whoever builds such a screen takes its name off the list. */
const TO_COME = [
  // Episodes
  // Home
  // Films
  // Explore
  // People, collections and companies
  // Lists
  // Official lists and playlists
  // Social
  // Together
  // Profile
  // Preferences
  // Feedback
  // Gamification and statistics
  // Goals
  // Notifications
  // Importers
  // Taste
  // Administration
  // Diagnostics
] as const satisfies RouteName[];

export type RouteToCome = (typeof TO_COME)[number];

/** Whether a route has its screen. Until then, controls that would only lead there stay hidden. */
export function hasScreen(route: RouteName): boolean {
  return !TO_COME.some((name) => name === route);
}
