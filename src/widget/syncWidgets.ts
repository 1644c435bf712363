import { onUserChange } from '@/core/account/userChange';
import { logWarning } from '@/core/log';
import { hasWidgets } from '@/platform/widgets';

/** The stored snapshot may be young enough to reuse, but it holds the previous member's lists. */
let hasUserChanged = false;
onUserChange(() => (hasUserChanged = true));

/** Refreshes the home-screen widgets, loading their code on first use. Never rejects. */
export async function syncWidgets({ rebuild = false } = {}): Promise<void> {
  if (!hasWidgets) return;
  const options = { rebuild: rebuild || hasUserChanged };
  hasUserChanged = false;
  await import('./widgetTasks').then(
    ({ updateAllWidgets }) => updateAllWidgets(options),
    (error) => logWarning('[widget] updateAllWidgets failed:', error),
  );
}
