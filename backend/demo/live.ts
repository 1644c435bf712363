import { community } from './community/members.ts';
import { liveSessionId } from './library/sessions.ts';
import type { Database } from '../database/database.ts';

const EVERY = 3 * 60_000;

/**
 * Keeps the demo data current while the server runs: its URLs point at this server, and running
 * viewings don't end. Returns the function that stops it.
 */
export async function keepAlive(database: Database, address: string): Promise<() => void> {
  await renewAddresses(database, address);
  await renewSessions(database);
  const timer = setInterval(() => {
    renewSessions(database).catch((error: Error) => console.warn(`[demo] ${error.message}`));
  }, EVERY);
  return () => clearInterval(timer);
}

/** The port may have changed since the last start. */
async function renewAddresses(database: Database, address: string): Promise<void> {
  const columns = [
    ['private.profiles', 'avatar_url'],
    ['public.blog_posts', 'cover_url'],
    ['public.featured_videos', 'thumbnail_url'],
    ['public.featured_videos_needs_review', 'thumbnail_url'],
    ['public.titles', 'poster_url'],
    ['public.video_playlist_items', 'thumbnail_url'],
  ];
  for (const [table, column] of columns) {
    await database.query(
      `update ${table} set ${column} = $1 || regexp_replace(${column}, '^http://localhost:\\d+', '')
       where ${column} ~ '^(http://localhost:\\d+)?/' and not starts_with(${column}, $1 || '/')`,
      [address],
    );
  }
  for (const field of ['avatar_url', 'link']) {
    await database.query(
      `update public.notifications set payload = payload || jsonb_build_object($2::text,
         $1::text || regexp_replace(payload ->> $2, '^http://localhost:\\d+', ''))
       where payload ->> $2 ~ '^(http://localhost:\\d+)?/'`,
      [address, field],
    );
  }
}

/** Other members began ten minutes ago, at any time of day. */
async function renewSessions(database: Database): Promise<void> {
  await database.query(
    `update public.playback_sessions set
       started_at = now() - interval '10 minutes',
       paused_seconds = 0,
       paused_at = case state when 'paused' then now() - interval '2 minutes' end
     where id = any($1) and state in ('playing', 'paused')`,
    [community.map(liveSessionId)],
  );
}
