// Runs without screens, often while the app is closed: no theme, translation or navigation here.
import { appLink } from '@/core/appLink';
import { withTimeout } from '@/core/async/timeout';
import { logWarning } from '@/core/log';
import { savedPoster } from '@/platform/widgetPosters';
import { isWidgetPlaced, renderPlacedWidgets, type WidgetEvent } from '@/platform/widgets';

import { ListWidgetView } from './ListWidgetView';
import { loadPosters } from './posters';
import {
  buildSnapshot,
  checkUpNextFromWidget,
  ensureSnapshot,
  type WidgetList,
  type WidgetSnapshot,
} from './snapshot';
import type { WidgetRow } from './widgetRows';

/** The providers that app.config.ts declares. */
const WIDGET_NAMES = {
  continue: 'VondrelContinue',
  upcomingShows: 'VondrelUpcomingShows',
  watchlist: 'VondrelWatchlist',
  upcomingMovies: 'VondrelUpcomingMovies',
} satisfies Record<WidgetList, string>;

const ALL_WIDGET_NAMES = Object.values(WIDGET_NAMES);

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

/** The time that the catalogue gets to name the episode after a tick. */
const NAME_TIMEOUT_MS = 10_000;

function rowsOf(widgetName: string, snapshot: WidgetSnapshot | null): WidgetRow[] {
  const config = WIDGET_VIEW_CONFIG.get(widgetName);
  return (config && snapshot?.[config.list]) ?? [];
}

/** Shows the posters that are on the device. */
export function renderFromSnapshot(widgetName: string, snapshot: WidgetSnapshot | null) {
  const config = WIDGET_VIEW_CONFIG.get(widgetName);
  const rows = rowsOf(widgetName, snapshot).map((row) => ({
    ...row,
    poster: row.poster && savedPoster(row.poster),
  }));
  return (
    <ListWidgetView
      widgetName={widgetName}
      title={config?.title ?? 'Vondrel'}
      rows={rows}
      showCheck={config?.showCheck ?? false}
      signedOut={!!config && !!snapshot?.signedOut}
      openUri={config?.openUri}
    />
  );
}

type WidgetView = ReturnType<typeof renderFromSnapshot>;

/** What each widget shows. A slow poster must not bring back an older list. */
const shown = new Map<string, WidgetSnapshot>();
/** What the app itself drew last, in order not to draw the same again. */
const drawn = new Map<string, string>();

/** Draws at once, and again when missing posters have arrived. */
async function drawWidget(
  widgetName: string,
  snapshot: WidgetSnapshot,
  draw: (view: WidgetView) => unknown,
): Promise<void> {
  shown.set(widgetName, snapshot);
  await draw(renderFromSnapshot(widgetName, snapshot));
  const hasNewPosters = await loadPosters(rowsOf(widgetName, snapshot).map((row) => row.poster));
  if (hasNewPosters) await draw(renderFromSnapshot(widgetName, shown.get(widgetName) ?? snapshot));
}

async function drawPlacedWidgets(names: string[], snapshot: WidgetSnapshot): Promise<void> {
  await Promise.allSettled(
    names.map(async (name) => {
      if (!(await isWidgetPlaced(name))) return;
      await drawWidget(name, snapshot, async (view) => {
        const content = JSON.stringify(view.props);
        if (drawn.get(name) === content) return;
        await renderPlacedWidgets(name, view);
        drawn.set(name, content);
      });
    }),
  );
}

/** Rows whose tick is not rendered yet. A widget shows no busy state, so people tap again. */
const checking = new Set<string>();

/** Resolves to the end of the drawing, so that the caller need not wait for posters. */
async function redrawAll(): Promise<{ finished: Promise<unknown> }> {
  const snapshot = await buildSnapshot();
  return { finished: drawPlacedWidgets(ALL_WIDGET_NAMES, snapshot) };
}

async function handleCheck({ clickActionData }: WidgetEvent) {
  const id = String(clickActionData?.id ?? '');
  if (checking.has(id)) return;
  checking.add(id);
  let tick;
  let first;
  try {
    tick = await checkUpNextFromWidget(id, clickActionData?.episode);
    first = await redrawAll();
  } finally {
    checking.delete(id);
  }
  // The system may stop the app once the event is handled.
  const { enriched } = tick || {};
  const named = enriched && (await withTimeout(NAME_TIMEOUT_MS, () => enriched).catch(() => null));
  await Promise.all([first.finished, named && (await redrawAll()).finished]);
}

/** Handles one event of the widget host. */
export async function widgetTaskHandler(event: WidgetEvent): Promise<void> {
  const { widgetAction, clickAction, widgetInfo, renderWidget } = event;
  if (widgetAction === 'WIDGET_DELETED') return;
  if (widgetAction === 'WIDGET_CLICK') {
    if (clickAction === 'CHECK') await handleCheck(event);
    return;
  }
  const isResize = widgetAction === 'WIDGET_RESIZED';
  const snapshot = await ensureSnapshot(
    isResize ? { maxAgeMs: Infinity, libraryAgeMs: Infinity } : {},
  );
  // Another widget of the same name may show something else.
  drawn.delete(widgetInfo.widgetName);
  await drawWidget(widgetInfo.widgetName, snapshot, renderWidget);
}

/** Re-renders all widgets from inside the app, whose screens keep the library fresh. Never rejects. */
export async function updateAllWidgets({ rebuild = false } = {}): Promise<void> {
  try {
    const snapshot = await (rebuild ? buildSnapshot : ensureSnapshot)({ libraryAgeMs: Infinity });
    await drawPlacedWidgets(ALL_WIDGET_NAMES, snapshot);
  } catch (error) {
    logWarning('[widget] updateAllWidgets failed:', error);
  }
}
