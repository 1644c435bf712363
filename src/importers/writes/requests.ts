import { isAuthRetryableFetchError, PostgrestError } from '@supabase/supabase-js';

import { chunk, readAllPages } from '@/core/bulkReads';
import { guardAccount, requireUserId } from '@/core/currentUser';
import { logWarning } from '@/core/log';
import { createInFlight } from '@/core/memoryCache';
import { pause } from '@/core/pause';
import { supabase } from '@/core/supabase';
import { mayHaveArrived } from '@/core/writeOrConfirm';
import { translate } from '@/i18n/i18n';
import type { PhasedRunOptions } from '@/importers/progress/stageModel';

/*
 * A refused request costs an import one title or chunk, and the run goes on. A lost connection or
 * an outage ends the run: everything after it would fail too and be reported as unmatched.
 */

function connectionLost(cause: unknown): Error {
  logWarning('[Import] connection lost:', cause);
  return new Error(translate('import.common.connectionLost'));
}

const inFlight = createInFlight<void>();

/** Tells an outage from the failure of one title: throws when even a trivial read fails. */
function requireBackend(): Promise<void> {
  return inFlight('probe', async () => {
    const { error } = await supabase.from('watchlist').select('id').limit(1);
    if (error) throw connectionLost(error);
  });
}

/** Returns the backend's refusal instead of throwing it. Throws when there was no response. */
export async function orRefusal<Data>(work: PromiseLike<Data>): Promise<Data | PostgrestError> {
  try {
    return await work;
  } catch (error) {
    if (isRefusal(error)) return error;
    throw connectionLost(error);
  }
}

/** Whether the database itself refused. A gateway's error says nothing about what was stored. */
export function isRefusal(value: unknown): value is PostgrestError {
  return value instanceof PostgrestError && !mayHaveArrived(value);
}

/** Makes every callback of a run, and so the start of each phase and batch, check the account. */
export function withAccountCheck(options: PhasedRunOptions): Required<PhasedRunOptions> {
  const checkAccount = guardAccount();
  return {
    onPhase(phase) {
      checkAccount();
      options.onPhase?.(phase);
    },
    onProgress(event) {
      checkAccount();
      options.onProgress?.(event);
    },
    shouldCancel() {
      checkAccount();
      return options.shouldCancel?.() ?? false;
    },
  };
}

/** The user whose library is written. Throws "Not signed in." without one. */
export async function importingUserId(): Promise<string> {
  const checkAccount = guardAccount();
  const userId = await requireUserId().catch((error: unknown) => {
    throw isAuthRetryableFetchError(error) ? connectionLost(error) : error;
  });
  checkAccount();
  return userId;
}

type Request<Response> = {
  setHeader(name: string, value: string): unknown;
  throwOnError(): PromiseLike<Response>;
};

/** Sends a write with the header that keeps it out of rewards, feeds and notifications. */
export function sendImport<Response>(request: Request<Response>) {
  request.setHeader('x-import', '1');
  return orRefusal(request.throwOnError());
}

/** Writes rows in chunks, and those of a refused chunk one by one. Returns the rows still refused. */
export async function writeInChunks<Row>(
  rows: Row[],
  size: number,
  write: (rows: Row[]) => Promise<unknown>,
): Promise<Row[]> {
  const refused: Row[] = [];
  for (const part of chunk(rows, size)) {
    if (!isRefusal(await write(part))) continue;
    await requireBackend();
    refused.push(...(part.length > 1 ? await writeInChunks(part, 1, write) : part));
  }
  return refused;
}

type RowsQuery<Row> = {
  range(
    from: number,
    to: number,
  ): {
    throwOnError(): PromiseLike<{ data: Row[] | null; error: unknown }>;
  };
};

/** Every row of an ordered query, or the refusal. */
export function readRows<Row>(query: () => RowsQuery<Row>) {
  return orRefusal(readAllPages((from, to) => query().range(from, to).throwOnError()));
}

/** Every row of an ordered query. The run ends without them: it would add them a second time. */
export async function requireRows<Row>(query: () => RowsQuery<Row>): Promise<Row[]> {
  const rows = await readRows(query);
  if (isRefusal(rows)) throw connectionLost(rows);
  return rows;
}

/** Every row of an ordered query; a refused read counts as none. */
export async function readRowsOrNone<Row>(query: () => RowsQuery<Row>): Promise<Row[]> {
  const rows = await readRows(query);
  return isRefusal(rows) ? [] : rows;
}

/** What the catalogue answers when only this title is at fault. */
const TITLE_ERRORS = [400, 404, 422];
/** Enough to outlast a tunnel or a rate limit. */
const LOOKUP_PAUSES_MS = [500, 1500, 4000];

/**
 * A catalogue lookup; undefined when the catalogue refuses this title. After any other failure it is
 * tried again, and when that doesn't help, the run ends.
 */
export async function lookUp<Found>(
  request: () => Promise<Found>,
  [wait, ...laterPauses] = LOOKUP_PAUSES_MS,
): Promise<Found | undefined> {
  try {
    return await request();
  } catch (error) {
    if (TITLE_ERRORS.includes((error as { status?: number }).status ?? 0)) {
      await requireBackend();
      return undefined;
    }
    if (wait === undefined) throw connectionLost(error);
    await pause(wait);
    return lookUp(request, laterPauses);
  }
}
