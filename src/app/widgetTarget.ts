import { APP_SCHEME } from '@/core/appLink';
import type { TabTarget } from '@/core/navigation';

/** Where the widgets' links lead. `pop` returns to a screen that is open, instead of adding a copy. */
export const WIDGET_TARGET_ROUTES: Partial<Record<string, TabTarget>> = {
  continue: { screen: 'Home', params: { screen: 'HomeMain', pop: true } },
  'upcoming-shows': { screen: 'Home', params: { screen: 'Upcoming', pop: true, initial: false } },
  watchlist: { screen: 'Library', params: { screen: 'WatchlistHome', pop: true } },
  'upcoming-movies': { screen: 'Movies', params: { screen: 'MoviesHome', pop: true } },
};

/** The target that a widget link names, undefined for every other link. */
export function parseWidgetTarget(url?: string | null): string | undefined {
  const prefix = `${APP_SCHEME}://widget/`;
  if (!url?.toLowerCase().startsWith(prefix.toLowerCase())) return undefined;
  return /^[a-z-]+/i.exec(url.slice(prefix.length))?.[0].toLowerCase();
}
