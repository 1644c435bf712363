/*
 * Reports page and content views to the backend without making the caller wait or fail. A page
 * view carries two keys kept in device storage: one that stays with the installation's storage and
 * one that is replaced after a long enough pause. Failures end as log warnings. Content views use
 * neither key.
 */
import { supabase } from './backend/supabase';
import { deviceStorage } from './deviceStorage';
import { logWarning } from './log';

const VISITOR_KEY = 'vondrel_visitor_id';
const SESSION_KEY = 'vondrel_session_id';
/**
 * Holds the time of the latest view, not of the visit's start, since each page view rewrites it.
 */
const SESSION_STARTED_KEY = 'vondrel_session_started';

/** A visit ends after 30 minutes without a page view. */
const SESSION_LIMIT_MS = 1_800_000;

/**
 * Time plus random characters: enough to tell visitors apart, but not fit to serve as a secret.
 */
function randomKey(): string {
  return `${Date.now().toString(36)}-${Math.random().toString(36).slice(2, 10)}`;
}

async function visitorKey(): Promise<string> {
  try {
    const stored = await deviceStorage.getItem(VISITOR_KEY);
    if (stored) return stored;
    const created = randomKey();
    await deviceStorage.setItem(VISITOR_KEY, created);
    return created;
  } catch {
    // When storage fails the view is still counted, under a key that may not return with the next
    // one.
    return randomKey();
  }
}

async function sessionKey(): Promise<string> {
  try {
    const now = Date.now();
    // A missing time becomes 0 and unreadable text NaN; both are falsy and so start a new visit
    // below.
    const lastView = Number((await deviceStorage.getItem(SESSION_STARTED_KEY)) ?? 0);
    let session = await deviceStorage.getItem(SESSION_KEY);
    if (!session || !lastView || now - lastView > SESSION_LIMIT_MS) {
      session = randomKey();
      await deviceStorage.setItem(SESSION_KEY, session);
    }
    // Written on every view, so the limit slides: views at 0, 25 and 50 minutes share one session.
    await deviceStorage.setItem(SESSION_STARTED_KEY, String(now));
    return session;
  } catch {
    return randomKey();
  }
}

async function sendPageView(): Promise<void> {
  try {
    // The two can run side by side because they touch different storage keys.
    const [visitor, session] = await Promise.all([visitorKey(), sessionKey()]);
    const { error } = await supabase.rpc('record_page_view', {
      p_visitor_key: visitor,
      p_session_key: session,
    });
    // The client hands back a refusal by the backend as a value, so the catch alone would miss it.
    if (error) logWarning('[pageViews] record failed:', error);
  } catch (error) {
    logWarning('[pageViews] record threw:', error);
  }
}

/** Counts a screen view in the background. The backend stores it with the member's id, if somebody is signed in. */
export function recordPageView(): void {
  void sendPageView();
}

/** Records a view of a title or list in the background. */
export function recordContentView(
  entityType: 'movie' | 'tv' | 'list',
  entityId: string | number | null | undefined,
  title?: string | null,
  posterPath?: string | null,
): void {
  // Ids are sent as text. A numeric 0 becomes "0" and is sent, while null, undefined and blank
  // text are dropped.
  const id = String(entityId ?? '').trim();
  if (id === '') return;
  void (async () => {
    try {
      const { error } = await supabase.rpc('record_content_view', {
        p_entity_type: entityType,
        p_entity_id: id,
        p_title: title || undefined,
        p_poster_path: posterPath || undefined,
      });
      if (error) logWarning('[pageViews] content view failed:', error);
    } catch (error) {
      logWarning('[pageViews] content view threw:', error);
    }
  })();
}
