import { requireUserId } from '@/core/account/currentUser';
import { type LogTag, logWarning } from '@/core/log';

import { errorMessage } from './errorMessage';

/** What a service that never throws returns. A failure carries a text that screens may show. */
export type Result<Data> =
  | { success: true; data: Data; error?: undefined }
  | { success: false; error: string; data?: undefined };

/** Turns whatever the work throws into a failed result, logged under the tag unless that is null. */
export async function toResult<Data>(
  tag: LogTag | null,
  work: () => PromiseLike<Data>,
  fallbackError = '',
): Promise<Result<Data>> {
  try {
    return { success: true, data: await work() };
  } catch (error) {
    if (tag) logWarning(tag, error);
    return { success: false, error: errorMessage(error) || fallbackError };
  }
}

/** `toResult` for work that needs the signed-in user; without one it fails with "Not signed in.". */
export function toUserResult<Data>(
  tag: LogTag | null,
  work: (userId: string) => PromiseLike<Data>,
): Promise<Result<Data>> {
  return toResult(tag, async () => work(await requireUserId()));
}

/** The reverse of `toResult`: returns the data or throws the error. */
export function unwrap<Data>(result: Result<Data>): Data {
  if (!result.success) throw new Error(result.error);
  return result.data;
}
