import { pause } from '@/core/async/pause';
import { NO_RETRY_CODE, TimeoutError, withTimeout } from '@/core/async/timeout';
import { bumpEpoch, type DataDomain } from '@/core/loading/epochs';
import { createMemoryCache } from '@/core/loading/memoryCache';
import { isKnownOffline } from '@/platform/connectivity';

export const REQUEST_TIMEOUT_MS = 15_000;
const LONG_TIMEOUT_MS = 60_000;
const BULK_BODY_LENGTH = 50_000;
const REFRESH_RETRIES_MS = 30_000;
const REFRESH_PAUSE_MS = 1000;

/** The deadlines of reads that failed, by URL: the client's retries share the first one's time. */
const retryDeadlines = createMemoryCache<number>({ capacity: 100 });

function isBulkWrite(url: string, { body, headers }: RequestInit): boolean {
  const text = typeof body === 'string' ? body : '';
  const hasManyRows = text.startsWith('[') && text.includes('},{');
  const matchesManyRows = /[?&]id=in\.|\?user_id=eq\.[^&]+$/.test(url);
  const isImport = new Headers(headers).has('x-import');
  return hasManyRows || matchesManyRows || isImport || text.length > BULK_BODY_LENGTH;
}

function timeoutFor(url: string, init: RequestInit, isRead: boolean): number {
  if (url.includes('/functions/v1/')) return LONG_TIMEOUT_MS;
  const isLong = !isRead && (url.includes('/storage/v1/') || isBulkWrite(url, init));
  return isLong ? LONG_TIMEOUT_MS : REQUEST_TIMEOUT_MS;
}

/** PostgreSQL's code for a write that it has undone, because it and another one waited for each other. */
const DEADLOCK = /"code":\s*"40P01"/;

/**
 * Reads a JSON body before returning, so that the timeout also covers one that stalls halfway. After a
 * deadlock the request is sent again.
 */
async function fetchWithBody(input: RequestInfo | URL, init: RequestInit): Promise<Response> {
  const response = await fetch(input, init);
  const { ok, status, statusText, headers } = response;
  if (!headers.get('content-type')?.includes('json')) return response;
  const body = await response.text();
  if (!ok && DEADLOCK.test(body)) return fetchWithBody(input, init);
  return new Response(body || null, { status, statusText, headers });
}

/**
 * The tables, database functions and edge functions whose writes change a domain. The library and its log
 * are not here: the code that writes them bumps those. A read that also writes must never be, or what follows
 * writes would load without end.
 */
const WRITES: [DataDomain, RegExp][] = [
  ['ratings', /^(reviews|episode_activity|rpc\/clear_library)$/],
  ['comments', /^(comments|rpc\/clear_library)$/],
  ['follows', /^(follows|followed_entities)$/],
  ['lists', /^(lists|list_items|list_follows|rpc\/clear_library)$/],
  ['video_playlists', /^video_playlist/],
  ['groups', /^(group|rpc\/together_(?!list|preview|create_invite|expire))/],
  ['goal_titles', /^goal_title_refs$/],
  ['trailers', /^import-featured-video$/],
];

function markWrite(url: string): void {
  const target = /\/v1\/([^?]+)/.exec(url)?.[1] ?? '';
  for (const [domain, targets] of WRITES) if (targets.test(target)) bumpEpoch(domain);
}

/**
 * Repeats a token refresh that finds no connection. The client would wait ever longer between its attempts, in
 * the end for 13 seconds, and all other requests with it. After half a minute it doesn't try again.
 */
async function refreshToken(input: RequestInfo | URL, init: RequestInit): Promise<Response> {
  const startedAt = Date.now();
  for (;;) {
    try {
      return await fetch(input, init);
    } catch (error) {
      if (Date.now() - startedAt >= REFRESH_RETRIES_MS) throw error;
      await pause(REFRESH_PAUSE_MS);
    }
  }
}

/**
 * The backend client's `fetch`, with timeouts. A write that timed out may still have been applied. Every
 * write that wasn't refused marks what it changes.
 */
export async function backendFetch(
  input: RequestInfo | URL,
  init: RequestInit = {},
): Promise<Response> {
  const url = String(input);
  // A refresh token works once: abandoning the response would end the session.
  if (url.includes('/auth/v1/token?grant_type=refresh_token')) return refreshToken(input, init);

  const isRead = ['GET', 'HEAD'].includes(init.method ?? 'GET');
  const retries = Number(new Headers(init.headers).get('x-retry-count'));
  const deadline =
    (retries && retryDeadlines.get(url)) || Date.now() + timeoutFor(url, init, isRead);
  try {
    const response = await withTimeout(
      deadline - Date.now(),
      (signal) => fetchWithBody(input, { ...init, signal }),
      { signal: init.signal },
    );
    if (isRead && !response.ok) retryDeadlines.set(url, deadline);
    // A gateway's error says nothing about the write behind it.
    if (!isRead && (response.ok || response.status >= 500)) markWrite(url);
    return response;
  } catch (error) {
    if (!isRead) {
      markWrite(url);
      throw error;
    }
    if (error instanceof TypeError && isKnownOffline()) {
      throw Object.assign(error, { code: NO_RETRY_CODE });
    }
    retryDeadlines.set(url, deadline);
    // The client waits 1, 2 and 4 seconds before its retries.
    const nextRetryAt = Date.now() + 1000 * 2 ** retries;
    throw nextRetryAt < deadline ? error : new TimeoutError();
  }
}
