import { isDuplicate } from '@/core/backend/isDuplicate';

/** Shown as they are in both languages. */
const MESSAGES = {
  NOT_AUTHENTICATED: 'You must be signed in.',
  LIST_NOT_FOUND: 'List not found.',
  LIST_TITLE_REQUIRED: 'List title is required.',
  ITEM_ALREADY_IN_LIST: 'This title is already in the list.',
  INVALID_ITEM: 'Invalid item.',
  NOTHING_TO_UPDATE: 'Nothing to update.',
  LIST_DELETE_FAILED: 'Could not delete this list.',
  LIST_FOLLOW_OWN: 'You already own this list.',
  LIST_NOT_PUBLIC: 'Only public lists can be followed.',
  UNKNOWN: 'Something went wrong. Please try again.',
};

export type ListErrorCode = keyof typeof MESSAGES;

type Failure = { success: false; code: ListErrorCode; error: string; data?: undefined };

/** A `Result` whose failure also carries a code. */
export type ServiceResult<Data> =
  { success: true; data: Data; code?: undefined; error?: undefined } | Failure;

export const ok = <Data>(data: Data): ServiceResult<Data> => ({ success: true, data });

/** The failure for a code or for anything thrown. The message is always the code's own. */
export function fail(reason: unknown): Failure {
  const code = codeOf(reason);
  return { success: false, code, error: MESSAGES[code] };
}

function codeOf(reason: unknown): ListErrorCode {
  if (typeof reason === 'string' && Object.hasOwn(MESSAGES, reason)) return reason as ListErrorCode;
  if (isDuplicate(reason)) return 'ITEM_ALREADY_IN_LIST';
  const isRefusedDelete = (reason as { code?: unknown } | null)?.code === 'LIST_DELETE_FAILED';
  return isRefusedDelete ? 'LIST_DELETE_FAILED' : 'UNKNOWN';
}
