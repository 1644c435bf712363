import { APP_SCHEME } from '@/core/appLink';

/** Where the links of the home-screen widgets lead: the tab, then the screen in its stack. */
export const WIDGET_TARGET_ROUTES: Partial<Record<string, { tab: string; screen: string }>> = {
  continue: { tab: 'Home', screen: 'HomeMain' },
  'upcoming-shows': { tab: 'Home', screen: 'Upcoming' },
  watchlist: { tab: 'Library', screen: 'WatchlistHome' },
  'upcoming-movies': { tab: 'Movies', screen: 'MoviesHome' },
};

/** The target that a widget link names, undefined for every other link. */
export function parseWidgetTarget(url?: string | null): string | undefined {
  const prefix = `${APP_SCHEME}://widget/`;
  if (!url?.toLowerCase().startsWith(prefix.toLowerCase())) return undefined;
  return /^[a-z-]+/i.exec(url.slice(prefix.length))?.[0].toLowerCase();
}
