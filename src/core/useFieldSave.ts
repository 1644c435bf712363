import { useState } from 'react';

import { errorMessage } from './errorMessage';
import { type LogTag, logWarning } from './log';
import { createQueue } from './queue';
import { captureUser } from './userChange';
import { writeOrConfirm } from './writeOrConfirm';

/** Offline, the rollback waits this long for the read. */
const READ_BACK_MS = 1500;

type Source<Fields> = {
  data: Fields | undefined;
  setData: (update: (shown: Fields) => Fields) => void;
};

type Options<Fields> = {
  tag?: LogTag;
  /** Reads the stored record after a failed save, which may only have lost its response. */
  readBack?: () => Promise<Fields>;
  /** Also called after unmounting. */
  onError?: (message: string, error: unknown) => void;
};

async function isStored<Fields>(patch: Partial<Fields>, read?: () => Promise<Fields>) {
  const stored = await read?.();
  const names = Object.keys(patch) as (keyof Fields)[];
  return !!stored && names.every((name) => stored[name] === patch[name]);
}

function createFieldSaver<Fields extends object>() {
  const enqueue = createQueue();
  /** For each field being saved: the value the backend holds, and the newest change to it. */
  const pending = new Map<keyof Fields, { stored: unknown; newest: object }>();

  return (
    patch: Partial<Fields>,
    { data, setData }: Source<Fields>,
    save: (patch: Partial<Fields>) => PromiseLike<unknown>,
    { tag = '[save] failed:', readBack, onError }: Options<Fields>,
  ): Promise<boolean> => {
    if (!data) return Promise.resolve(false);
    const isSameUser = captureUser();
    const change = {};
    const fields = (Object.keys(patch) as (keyof Fields)[]).map((name) => {
      const field = pending.get(name) ?? { stored: data[name], newest: change };
      field.newest = change;
      pending.set(name, field);
      return [name, field] as const;
    });
    setData((shown) => ({ ...shown, ...patch }));

    return enqueue(async () => {
      let failure: { error: unknown } | undefined;
      try {
        const hasArrived = () => isStored(patch, readBack);
        if (isSameUser()) await writeOrConfirm(() => save(patch), hasArrived, READ_BACK_MS);
        for (const [name, field] of fields) field.stored = patch[name];
      } catch (error) {
        failure = { error };
      }
      const settled = fields.filter(([, field]) => field.newest === change);
      for (const [name] of settled) pending.delete(name);
      if (!isSameUser()) return false;

      const stored = Object.fromEntries(settled.map(([name, field]) => [name, field.stored]));
      setData((shown) => ({ ...shown, ...stored }));
      if (!failure) return true;
      logWarning(tag, failure.error);
      onError?.(errorMessage(failure.error), failure.error);
      return false;
    });
  };
}

/**
 * For a record of settings: every change shows at once and is saved, in order. A failed save (one
 * that throws) rolls back only its own fields, and only those that no later change has touched.
 */
export function useFieldSave<Fields extends object>(
  source: Source<Fields>,
  save: (patch: Partial<Fields>) => PromiseLike<unknown>,
  options: Options<Fields> = {},
): (patch: Partial<Fields>) => Promise<boolean> {
  const [saveFields] = useState(createFieldSaver<Fields>);
  return (patch) => saveFields(patch, source, save, options);
}
