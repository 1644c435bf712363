/*
 * Reads, lists, saves and removes manual air times for single episodes. readOverrideForm turns the
 * form's texts into a record or an error text, and saveOverride and removeOverride write to the
 * table through one shared path. That path also clears the override cache and propagates the
 * change for the series, even if the write reports a failure.
 */
import { clearEpisodeAirOverrideCache } from '@/catalog/airOverrides';
import {
  buildOverrideAirstamp,
  parseOverrideAirTime,
  propagateEpisodeAirOverrides,
} from '@/catalog/airOverrideTimes';
import { getCurrentUserId } from '@/core/account/currentUser';
import { toResult, unwrap } from '@/core/backend/result';
import { supabase } from '@/core/backend/supabase';
import { logWarning } from '@/core/log';
import { repeatIfLost } from '@/core/writing/writeOrConfirm';

export type OverrideForm = Record<'season' | 'episode' | 'date' | 'time' | 'reason', string>;

/**
 * Derived from the columns that listOverrides selects, so a change to that select changes this
 * type too. updated_at is left out because saveOverride sets it.
 */
export type Override = Omit<Awaited<ReturnType<typeof listOverrides>>[number], 'updated_at'>;

const overrides = () => supabase.from('tmdb_episode_air_overrides');

/** The override that the form describes, or the text of its first problem. */
export function readOverrideForm(
  series: { id: number; name?: string } | null,
  form: OverrideForm,
): Override | string {
  // The checks run in form order and the first failure returns its text, so callers must tell a
  // string from a record.
  if (!series?.id) return 'Pick a TV show first.';
  const season = parseInt(form.season, 10);
  const episode = parseInt(form.episode, 10);
  // Written as a negated condition so that NaN fails too: an empty season parses to NaN, and NaN
  // >= 0 is false. Season 0 is accepted.
  if (!(season >= 0 && episode >= 0)) return 'Season and episode must be non-negative integers.';
  const date = form.date.trim();
  if (!/^\d{4}-\d{2}-\d{2}$/.test(date)) return 'Air date must be YYYY-MM-DD.';
  const time = form.time.trim();
  // An empty time is allowed and gives a null airstamp, leaving only the date. The value 24:00 is
  // refused.
  if (time && !parseOverrideAirTime(time)) return 'Air time must be HH:MM (optional), e.g. 20:00.';
  return {
    tmdb_id: series.id,
    season_number: season,
    episode_number: episode,
    air_date: date,
    airstamp: buildOverrideAirstamp(date, time),
    reason: form.reason.trim() || `Manual override for ${series.name || series.id}`,
  };
}

/**
 * Returns the 100 most recently changed overrides, newest first; older ones are not listed.
 */
export async function listOverrides() {
  const { data } = await overrides()
    .select('tmdb_id, season_number, episode_number, air_date, airstamp, reason, updated_at')
    .order('updated_at', { ascending: false })
    .limit(100)
    .throwOnError();
  return data;
}

/** Awaits a write and invalidates the series' air dates, also when its response may be lost. */
async function writeAndPropagate(tmdbId: number, write: { throwOnError(): PromiseLike<unknown> }) {
  // A failure is held as a result instead of being thrown at once, so that the cache is still
  // cleared and the propagation still starts.
  const result = await toResult(null, () => repeatIfLost(() => write.throwOnError()));
  clearEpisodeAirOverrideCache();
  // Has its own catch, so a failed propagation is only logged and cannot turn a stored write into
  // an error. It also leaves no unhandled rejection when unwrap throws below.
  const propagation = propagateEpisodeAirOverrides(tmdbId).catch((failure) =>
    logWarning('[AdminEpisodeAir] propagate failed:', failure),
  );
  unwrap(result);
  await propagation;
}

export async function saveOverride(override: Override): Promise<void> {
  // Set on every save, so editing an existing override also replaces its created_by with the
  // current user.
  const author = { created_by: await getCurrentUserId(), updated_at: new Date().toISOString() };
  // These three columns identify an override. Saving the same episode again updates its row, which
  // also makes a repeated request harmless.
  const onConflict = 'tmdb_id,season_number,episode_number';
  await writeAndPropagate(
    override.tmdb_id,
    overrides().upsert({ ...override, ...author }, { onConflict }),
  );
}

/**
 * Matches on the same three columns as the upsert, so one episode's override goes and the others
 * of the series stay.
 */
export async function removeOverride({ tmdb_id, season_number, episode_number }: Override) {
  await writeAndPropagate(
    tmdb_id,
    overrides().delete().match({ tmdb_id, season_number, episode_number }),
  );
}
