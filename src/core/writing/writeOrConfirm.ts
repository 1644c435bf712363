import { captureUser } from '@/core/account/userChange';
import { TimeoutError, withTimeout } from '@/core/async/timeout';
import { isDuplicate } from '@/core/backend/isDuplicate';
import { isRecord } from '@/core/values/jsonValues';

/** How long the failure of a write is held back to see whether it arrived after all. */
export const ARRIVAL_CHECK_MS = 3_000;

type Nothing = false | null | undefined;

/** Whether a failed write may have been applied. The backend's own refusals carry a code. */
export function mayHaveArrived(error: unknown): boolean {
  const code = (error as { code?: unknown } | null)?.code;
  return error instanceof TimeoutError || typeof code !== 'string' || !code;
}

/**
 * Awaits a write that fails by throwing. If its response is lost, `findStored` looks for its effect,
 * and what that finds is returned. When it finds nothing, fails or is slow, the write's error is thrown.
 */
export async function writeOrConfirm<Written, Found>(
  write: () => PromiseLike<Written>,
  findStored: () => PromiseLike<Found | Nothing>,
  timeoutMs = ARRIVAL_CHECK_MS,
): Promise<Written | Found> {
  const isSameUser = captureUser();
  try {
    return await write();
  } catch (error) {
    if (!mayHaveArrived(error) || !isSameUser()) throw error;
    const found = await withTimeout(timeoutMs, async () => findStored()).catch(() => null);
    // Another account sees none of the rows, which would pass for a delete that arrived.
    if (!found || !isSameUser()) throw error;
    return found;
  }
}

/** How long a repeated write may take. */
const REPEAT_TIMEOUT_MS = 15_000;

/** For a write that may run twice: if its response is lost, it is sent once more. */
export async function repeatIfLost<Written>(write: () => PromiseLike<Written>): Promise<Written> {
  const send = async () => ({ written: await write() });
  return (await writeOrConfirm(send, send, REPEAT_TIMEOUT_MS)).written;
}

type RowRequest<Row> = { throwOnError(): PromiseLike<{ data: Row }> };

/**
 * Inserts a row whose id was made on this device. `stored` reads it back when the response is lost, or
 * when an earlier attempt with the same id has arrived.
 */
export async function insertOnce<Row>(
  insert: RowRequest<Row>,
  stored: RowRequest<Row>,
): Promise<Row> {
  const { data } = await writeOrConfirm(
    () => insert.throwOnError(),
    () => stored.throwOnError(),
  ).catch((error) => {
    if (!isDuplicate(error)) throw error;
    return stored.throwOnError();
  });
  return data;
}

export type RowsQuery = { throwOnError(): PromiseLike<{ data: unknown[] }> };

/** For `writeOrConfirm`: whether the query finds a row. */
export async function hasRow(query: RowsQuery): Promise<boolean> {
  return (await query.throwOnError()).data.length > 0;
}

const TIMESTAMP = /^\d{4}-\d\d-\d\dT[\d:.]+(Z|[+-]\d\d:\d\d)$/;

/** The backend writes timestamps in its own form, and the keys of a JSON column in its own order. */
const comparable = (value: unknown) =>
  JSON.stringify(value, (_, part) => {
    if (typeof part === 'string' && TIMESTAMP.test(part)) return Date.parse(part);
    return isRecord(part)
      ? Object.fromEntries(Object.entries(part).sort(([a], [b]) => (a < b ? -1 : 1)))
      : part;
  });

/** For `writeOrConfirm`: the row, if it holds every value of the patch. */
export function ifPatched<Stored extends object>(row: Stored | null, patch: object): Stored | null {
  const holds = ([column, value]: [string, unknown]) =>
    value === undefined || comparable(row?.[column as keyof Stored]) === comparable(value);
  return Object.entries(patch).every(holds) ? row : null;
}
