import { withTimeout } from '@/core/async/timeout';
import { createInFlight } from '@/core/loading/memoryCache';
import { isExpired, MINUTE_MS } from '@/core/values/calendarDay';
import { limitPosters, savedPoster, savePoster } from '@/platform/widgetPosters';

// The widget host would download each poster anew for every drawing, one by one, and keep the native
// modules waiting meanwhile, which every request needs for its session.

const TIMEOUT_MS = 10_000;
const RETRY_AFTER_MS = 5 * MINUTE_MS;

const inFlight = createInFlight<boolean>();
const failedAt = new Map<string, number>();

async function download(url: string): Promise<boolean> {
  try {
    await withTimeout(TIMEOUT_MS, (signal) => savePoster(url, signal));
    return true;
  } catch {
    failedAt.set(url, Date.now());
    return false;
  }
}

/** Downloads the posters that are missing on the device. True when one has arrived. Never rejects. */
export async function loadPosters(urls: (string | null)[]): Promise<boolean> {
  const isMissing = (url: string | null): url is string =>
    !!url && !savedPoster(url) && isExpired(failedAt.get(url) ?? 0, RETRY_AFTER_MS);
  if (!urls.some(isMissing)) return false;
  // Before the downloads: it may delete old posters of this very list.
  limitPosters();
  const missing = urls.filter(isMissing);
  const arrivals = await Promise.all(missing.map((url) => inFlight(url, () => download(url))));
  return arrivals.includes(true);
}
