import { getCurrentUserId, getLocalUserId } from '@/core/account/currentUser';
import { writeOrConfirm } from '@/core/writing/writeOrConfirm';
import { translate } from '@/i18n/i18n';
import {
  localizedRpcError,
  resolveRpcErrorKey,
  type RpcErrorKey,
} from '@/together/texts/rpcErrors';

/** How every group service fails. The message is ready to show; branch on `key`, never on it. */
export class GroupError extends Error {
  readonly key: RpcErrorKey | null;
  /** The backend's own wording. */
  readonly raw: string;
  /** The backend's code; empty when its response was lost. */
  readonly code: string;

  constructor(message: string, key: RpcErrorKey | null, raw = message, code = '') {
    super(message);
    this.key = key;
    this.raw = raw;
    this.code = code;
  }
}

export function rpcError(error: unknown): GroupError {
  const failure = error as { message?: string; code?: string } | null;
  const message = localizedRpcError(translate, failure);
  const { message: raw = '', code } = failure ?? {};
  return new GroupError(message, resolveRpcErrorKey(failure), raw, code);
}

export function throwRpcError(error: unknown): never {
  throw rpcError(error);
}

/** Whether a service failed with this refusal, in any language. */
export function isGroupError(error: unknown, key: RpcErrorKey): boolean {
  return error instanceof GroupError && error.key === key;
}

type Response = { data: unknown; error: unknown };

/** The data of a request; a failure throws `rpcError`. */
export async function dataOf<Sent extends Response>(request: PromiseLike<Sent>) {
  const { data, error } = await request;
  if (error) throw rpcError(error);
  return data as Extract<Sent, { error: null }>['data'];
}

/** Sends a write. If its response is lost, `hasArrived` looks for its effect. */
export async function sendOrConfirm(
  request: PromiseLike<Response>,
  hasArrived: () => Promise<boolean>,
): Promise<void> {
  await writeOrConfirm(() => dataOf(request), hasArrived);
}

/** The stored session's user, else the one that the auth service reports. */
export async function currentUserId(): Promise<string | null> {
  return (await getLocalUserId()) ?? getCurrentUserId().catch(() => null);
}

/** For a row that names its author. */
export async function requireMemberId(): Promise<string> {
  const userId = await currentUserId();
  if (!userId) throw rpcError({ message: 'forbidden' });
  return userId;
}
