import { isAuthRetryableFetchError, PostgrestError } from '@supabase/supabase-js';

import { isTitleError } from '@/catalog/tmdbRequest';
import { guardAccount, requireUserId } from '@/core/account/currentUser';
import { pause } from '@/core/async/pause';
import { chunk, readAllPages } from '@/core/backend/bulkReads';
import { supabase } from '@/core/backend/supabase';
import { createInFlight } from '@/core/loading/memoryCache';
import { logWarning } from '@/core/log';
import { mayHaveArrived } from '@/core/writing/writeOrConfirm';
import { translate } from '@/i18n/i18n';
import type { PhasedRunOptions } from '@/importers/progress/stageModel';

/*
 * A refused request costs an import one title or chunk, and the run goes on. A request without an answer
 * is sent again. When that doesn't help, the run ends: everything after it would fail too and be reported
 * as unmatched.
 */

/** Enough to outlast a tunnel or a rate limit. */
const PAUSES_MS = [500, 1500, 4000];
/** A request that has taken this long is not sent again. */
const PATIENCE_MS = 15_000;

function connectionLost(cause: unknown): Error {
  logWarning('[Import] connection lost:', cause);
  return new Error(translate('import.common.connectionLost'));
}

/** Repeats work that got no answer, so it must do no harm twice. Throws errors that are an answer. */
async function untilAnswered<Data>(
  work: (isRepeat: boolean) => PromiseLike<Data>,
  isAnswer: (error: unknown) => boolean,
): Promise<Data> {
  const checkAccount = guardAccount();
  const startedAt = Date.now();
  for (let attempt = 0; ; attempt += 1) {
    try {
      return await work(attempt > 0);
    } catch (error) {
      if (isAnswer(error)) throw error;
      const wait = PAUSES_MS[attempt];
      if (!wait || Date.now() - startedAt > PATIENCE_MS) throw connectionLost(error);
      await pause(wait);
      checkAccount();
    }
  }
}

/** Returns the backend's refusal instead of throwing it. Throws when there is no answer. */
export async function orRefusal<Data>(
  work: (isRepeat: boolean) => PromiseLike<Data>,
): Promise<Data | PostgrestError> {
  try {
    return await untilAnswered(work, isRefusal);
  } catch (error) {
    if (isRefusal(error)) return error;
    throw error;
  }
}

const inFlight = createInFlight<void>();

/** Tells an outage from the failure of one title: throws when even a trivial read is refused. */
function requireBackend(): Promise<void> {
  return inFlight('probe', async () => {
    const probe = await orRefusal(() =>
      supabase.from('watchlist').select('id').limit(1).throwOnError(),
    );
    if (isRefusal(probe)) throw connectionLost(probe);
  });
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

/**
 * Sends a write with the header that keeps it out of rewards, feeds and notifications. It may be sent
 * more than once: new rows need an id made here, or a unique key.
 */
export function sendImport<Response>(request: Request<Response>) {
  request.setHeader('x-import', '1');
  return orRefusal(() => request.throwOnError());
}

/** For the upsert of new rows with an id made here: those that have arrived already are skipped. */
export const NEW_ROWS = {
  onConflict: 'id',
  ignoreDuplicates: true,
  defaultToNull: false,
} as const;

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
  return orRefusal(() => readAllPages((from, to) => query().range(from, to).throwOnError()));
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

/** A catalogue lookup; undefined when the catalogue refuses this title. */
export async function lookUp<Found>(request: () => Promise<Found>): Promise<Found | undefined> {
  try {
    return await untilAnswered(request, isTitleError);
  } catch (error) {
    if (!isTitleError(error)) throw error;
    await requireBackend();
    return undefined;
  }
}
