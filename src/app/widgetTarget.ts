import { APP_SCHEME } from '@/core/appLink';
import type { TabTarget } from '@/core/navigation';

/** Where the links of the home-screen widgets lead: the tab, then the screen in its stack. */
export const WIDGET_TARGET_ROUTES: Partial<Record<string, TabTarget>> = {
  continue: { screen: 'Home', params: { screen: 'HomeMain' } },
  'upcoming-shows': { screen: 'Home', params: { screen: 'Upcoming' } },
  watchlist: { screen: 'Library', params: { screen: 'WatchlistHome' } },
  'upcoming-movies': { screen: 'Movies', params: { screen: 'MoviesHome' } },
};

/** The target that a widget link names, undefined for every other link. */
export function parseWidgetTarget(url?: string | null): string | undefined {
  const prefix = `${APP_SCHEME}://widget/`;
  if (!url?.toLowerCase().startsWith(prefix.toLowerCase())) return undefined;
  return /^[a-z-]+/i.exec(url.slice(prefix.length))?.[0].toLowerCase();
}
