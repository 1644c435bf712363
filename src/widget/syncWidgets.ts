import { logWarning } from '@/core/log';
import { hasWidgets } from '@/platform/widgets';

/** Refreshes the home-screen widgets, loading their code on first use. Never rejects. */
export async function syncWidgets(options?: { rebuild?: boolean }): Promise<void> {
  if (!hasWidgets) return;
  await import('./widgetTasks').then(
    ({ updateAllWidgets }) => updateAllWidgets(options),
    (error) => logWarning('[widget] updateAllWidgets failed:', error),
  );
}
