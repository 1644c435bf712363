// Runs without screens, often while the app is closed: no theme, translation or navigation here.
import { appLink } from '@/core/appLink';
import { logWarning } from '@/core/log';
import { renderPlacedWidgets, type WidgetEvent } from '@/platform/widgets';

import { ListWidgetView } from './ListWidgetView';
import {
  buildSnapshot,
  checkUpNextFromWidget,
  ensureSnapshot,
  type WidgetList,
  type WidgetSnapshot,
} from './snapshot';

/** The providers that app.config.ts declares. */
export const WIDGET_NAMES = {
  continue: 'VondrelContinue',
  upcomingShows: 'VondrelUpcomingShows',
  watchlist: 'VondrelWatchlist',
  upcomingMovies: 'VondrelUpcomingMovies',
} satisfies Record<WidgetList, string>;

export const ALL_WIDGET_NAMES = Object.values(WIDGET_NAMES);

function viewConfig(list: WidgetList, title: string, target: string) {
  const openUri = appLink(`widget/${target}`);
  return [WIDGET_NAMES[list], { list, title, showCheck: list === 'continue', openUri }] as const;
}

const WIDGET_VIEW_CONFIG = new Map([
  viewConfig('continue', 'Continue Watching', 'continue'),
  viewConfig('upcomingShows', 'Upcoming Shows', 'upcoming-shows'),
  viewConfig('watchlist', 'Watchlist', 'watchlist'),
  viewConfig('upcomingMovies', 'Upcoming Movies', 'upcoming-movies'),
]);

export function renderFromSnapshot(widgetName: string, snapshot: WidgetSnapshot | null) {
  const config = WIDGET_VIEW_CONFIG.get(widgetName);
  return (
    <ListWidgetView
      widgetName={widgetName}
      title={config?.title ?? 'Vondrel'}
      rows={(config && snapshot?.[config.list]) ?? []}
      showCheck={config?.showCheck ?? false}
      signedOut={!!config && !!snapshot?.signedOut}
      openUri={config?.openUri}
    />
  );
}

async function renderWidgets(names: string[], snapshot: WidgetSnapshot): Promise<void> {
  await Promise.allSettled(
    names.map((name) => renderPlacedWidgets(name, renderFromSnapshot(name, snapshot))),
  );
}

/** Rows whose tick is not rendered yet. A widget shows no busy state, so people tap again. */
const checking = new Set<string>();

async function handleCheck({ widgetInfo, clickActionData, renderWidget }: WidgetEvent) {
  const { widgetName } = widgetInfo;
  const id = String(clickActionData?.id ?? '');
  if (checking.has(id)) return;
  checking.add(id);
  try {
    await checkUpNextFromWidget(id);
    const snapshot = await buildSnapshot();
    renderWidget(renderFromSnapshot(widgetName, snapshot));
    await renderWidgets(
      ALL_WIDGET_NAMES.filter((name) => name !== widgetName),
      snapshot,
    );
  } finally {
    checking.delete(id);
  }
}

/** Handles one event of the widget host. */
export async function widgetTaskHandler(event: WidgetEvent): Promise<void> {
  const { widgetInfo, widgetAction, clickAction, renderWidget } = event;
  if (widgetAction === 'WIDGET_DELETED') return;
  if (widgetAction === 'WIDGET_CLICK') {
    if (clickAction === 'CHECK') await handleCheck(event);
    return;
  }
  const isResize = widgetAction === 'WIDGET_RESIZED';
  const snapshot = await ensureSnapshot(isResize ? { maxAgeMs: Infinity } : {});
  renderWidget(renderFromSnapshot(widgetInfo.widgetName, snapshot));
}

/** Re-renders all widgets from inside the app, whose screens keep the library fresh. Never rejects. */
export async function updateAllWidgets({ rebuild = false } = {}): Promise<void> {
  try {
    const snapshot = await (rebuild ? buildSnapshot : ensureSnapshot)({ libraryAgeMs: Infinity });
    await renderWidgets(ALL_WIDGET_NAMES, snapshot);
  } catch (error) {
    logWarning('[widget] updateAllWidgets failed:', error);
  }
}
