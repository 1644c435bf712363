import { useEffect } from 'react';

import { captureUser, onUserChange } from '@/core/account/userChange';
import { createQueue } from '@/core/async/queue';
import { errorMessage } from '@/core/backend/errorMessage';
import { type LogTag, logWarning } from '@/core/log';

import { createOwnWrites } from './ownWrites';
import { writeOrConfirm } from './writeOrConfirm';

/** Offline, the rollback waits this long for the read. */
const READ_BACK_MS = 1500;

type Source<Fields> = {
  data: Fields | undefined;
  setData: (update: (shown: Fields) => Fields) => void;
};

type Options = {
  tag?: LogTag;
  /** Also called after unmounting. */
  onError?: (message: string, error: unknown) => void;
};

type Backend<Fields> = {
  read: () => Promise<Fields>;
  /** Fails by throwing. */
  save: (patch: Partial<Fields>) => PromiseLike<unknown>;
};

export type FieldRecord<Fields extends object> = ReturnType<typeof createFieldRecord<Fields>>;

/**
 * A record of settings whose fields are saved one by one, in order. Created at the top level, so that
 * a save still counts after its screen was closed.
 */
export function createFieldRecord<Fields extends object>({ read, save }: Backend<Fields>) {
  const writes = createOwnWrites<keyof Fields, unknown>();
  let enqueue = createQueue();
  onUserChange(() => {
    enqueue = createQueue();
  });

  async function isStored(patch: Partial<Fields>) {
    const stored = await read();
    return (Object.keys(patch) as (keyof Fields)[]).every((name) => stored[name] === patch[name]);
  }

  return {
    onChange: writes.subscribe,
    /** Reads the record as it will be once the saves under way have ended. */
    async read(): Promise<Fields> {
      const missingFields = writes.startRead();
      const stored = await read();
      return { ...stored, ...Object.fromEntries(missingFields()) };
    },
    save(shown: Fields, patch: Partial<Fields>, { tag, onError }: Options): Promise<boolean> {
      const isSameUser = captureUser();
      const endings = (Object.keys(patch) as (keyof Fields)[]).map((name) =>
        writes.begin(name, patch[name], shown[name]),
      );
      return enqueue(async () => {
        try {
          if (!isSameUser()) return false;
          await writeOrConfirm(
            () => save(patch),
            () => isStored(patch),
            READ_BACK_MS,
          );
          endings.forEach((end) => end(true));
          return isSameUser();
        } catch (error) {
          endings.forEach((end) => end(false));
          if (!isSameUser()) return false;
          logWarning(tag ?? '[save] failed:', error);
          onError?.(errorMessage(error), error);
          return false;
        }
      });
    },
  };
}

/**
 * Changes fields of a record that the screen has loaded with its `read`: every change shows at once.
 * A failed save rolls back only its own fields, and only those that no later change has touched.
 */
export function useFieldSave<Fields extends object>(
  record: FieldRecord<Fields>,
  { data, setData }: Source<Fields>,
  options: Options = {},
): (patch: Partial<Fields>) => Promise<boolean> {
  useEffect(
    () => record.onChange(({ key, value }) => setData((shown) => ({ ...shown, [key]: value }))),
    [record, setData],
  );
  return (patch) => (data ? record.save(data, patch, options) : Promise.resolve(false));
}
