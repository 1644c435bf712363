import type { JSX } from 'react';
import { TurboModuleRegistry } from 'react-native';
import type * as WidgetHost from 'react-native-android-widget';

export type WidgetEvent = WidgetHost.WidgetTaskHandlerProps;

/** False in Expo Go, which lacks the native module. */
export const hasWidgets = !!TurboModuleRegistry.get('AndroidWidget');

// Not `import()`: the handler must be registered before the launcher delivers its first event.
// eslint-disable-next-line @typescript-eslint/no-require-imports
const loadHost = (): typeof WidgetHost => require('react-native-android-widget');

/** Passes every event of the home-screen widgets to the handler. */
export function registerWidgetHandler(handler: (event: WidgetEvent) => Promise<void>): void {
  if (hasWidgets) loadHost().registerWidgetTaskHandler(handler);
}

/** Whether a widget of that name is on the home screen. */
export async function isWidgetPlaced(widgetName: string): Promise<boolean> {
  return hasWidgets && (await loadHost().getWidgetInfo(widgetName)).length > 0;
}

/** Renders the element in every placed widget of that name. */
export async function renderPlacedWidgets(widgetName: string, element: JSX.Element): Promise<void> {
  if (hasWidgets) await loadHost().requestWidgetUpdate({ widgetName, renderWidget: () => element });
}
