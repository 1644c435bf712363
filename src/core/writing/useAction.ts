import { useRef, useState } from 'react';

import { captureUser } from '@/core/account/userChange';
import { errorMessage } from '@/core/backend/errorMessage';
import { useIsMounted } from '@/core/hooks/useIsMounted';
import { type LogTag, logWarning } from '@/core/log';

type ActionKey = string | number;

type AnyWork = (...args: never[]) => PromiseLike<unknown>;

type ActionOptions<Work extends AnyWork> = {
  /** A failure is logged under this line. */
  tag?: LogTag;
  /** Makes the action busy per key, such as a row's id, instead of as a whole. */
  keyOf?: (...args: Parameters<Work>) => ActionKey;
  /** Shows the change at once and returns the rollback. */
  optimistic?: (...args: Parameters<Work>) => (() => void) | void;
  /** Skipped after unmounting, so it may navigate. */
  onSuccess?(data: Awaited<ReturnType<Work>>, ...args: Parameters<Work>): void;
  /** Also called after unmounting: the user must still learn of the failure. */
  onError?(message: string, error: unknown, ...args: Parameters<Work>): void;
};

export type Action<Args extends unknown[]> = {
  /** Resolves to whether the action succeeded; a call while busy is ignored. */
  run: (...args: Args) => Promise<boolean>;
  isBusy: boolean;
  busyKeys: ActionKey[];
  /** The message of the last run's failure. */
  error: string | null;
};

/**
 * Something the user does, with a busy flag and rollback. The work fails by throwing. No callback
 * runs once another user has signed in.
 */
export function useAction<Work extends AnyWork>(
  work: Work,
  options: ActionOptions<Work> = {},
): Action<Parameters<Work>> {
  const [busyKeys, setBusyKeys] = useState<ActionKey[]>([]);
  const [error, setError] = useState<string | null>(null);
  // State alone would let a second tap through before the next render.
  const running = useRef(new Set<ActionKey>());
  const isMounted = useIsMounted();

  async function run(...args: Parameters<Work>): Promise<boolean> {
    const key = options.keyOf?.(...args) ?? '';
    if (running.current.has(key)) return false;
    const isSameUser = captureUser();
    const rollback = options.optimistic?.(...args);
    running.current.add(key);
    setBusyKeys([...running.current]);
    setError(null);

    const send = () => work(...args) as PromiseLike<Awaited<ReturnType<Work>>>;
    const outcome = await settle(send, !!options.optimistic);
    running.current.delete(key);
    setBusyKeys([...running.current]);
    if (!isSameUser()) return false;
    if (outcome.status === 'fulfilled') {
      if (isMounted()) options.onSuccess?.(outcome.value, ...args);
      return true;
    }
    const message = errorMessage(outcome.reason);
    logWarning(options.tag ?? '[action] failed:', outcome.reason);
    rollback?.();
    setError(message);
    options.onError?.(message, outcome.reason, ...args);
    return false;
  }

  return { run, isBusy: busyKeys.length > 0, busyKeys, error };
}

let optimisticActions = 0;

/** Whether a screen shows a change that is still being saved, so that a read would miss it. */
export const isSavingShownChange = () => optimisticActions > 0;

async function settle<Data>(
  work: () => PromiseLike<Data>,
  isOptimistic: boolean,
): Promise<PromiseSettledResult<Data>> {
  if (isOptimistic) optimisticActions += 1;
  try {
    return { status: 'fulfilled', value: await work() };
  } catch (reason) {
    return { status: 'rejected', reason };
  } finally {
    if (isOptimistic) optimisticActions -= 1;
  }
}
