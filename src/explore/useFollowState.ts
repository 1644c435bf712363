import { useEffect } from 'react';

import {
  changeFollowState,
  EMPTY_FOLLOW_STATE,
  type EntityType,
  type FollowState,
  getFollowState,
  type PersonRole,
} from '@/catalog/followedEntities';
import { useFocusLoad } from '@/core/loading/useFocusLoad';
import { createOwnWrites } from '@/core/writing/ownWrites';
import { useAction } from '@/core/writing/useAction';

export type FollowControl = ReturnType<typeof useFollowState>;

type Details = { name: string; imagePath: string | null; role?: PersonRole | null };

const states = createOwnWrites<string, FollowState>();

/** The follow and favourite flags of a person or company. A refused change is rolled back silently. */
export function useFollowState(
  entityType: EntityType | null,
  tmdbId: number | null | undefined,
  details: Details | null | undefined,
) {
  const entity = { entityType, tmdbId };
  const entityKey = `${entityType}:${tmdbId}`;

  async function load() {
    const missingStates = states.startRead();
    const stored = await getFollowState(entity);
    return missingStates().get(entityKey) ?? stored;
  }

  const {
    data: known,
    setData,
    isLoading,
    reload,
  } = useFocusLoad(load, {
    tag: '[followedEntities] read failed:',
    key: entity,
  });
  const data = known ?? EMPTY_FOLLOW_STATE;
  useEffect(
    () => states.subscribe(({ key, value }) => key === entityKey && setData(value)),
    [entityKey, setData],
  );

  const save = useAction(
    (change: Partial<FollowState>) =>
      states.send(entityKey, { value: { ...data, ...change }, stored: data }, () =>
        changeFollowState({ ...entity, ...details }, change),
      ),
    {
      tag: '[followedEntities] change failed:',
      // The other flag may differ from what the screen has shown.
      onSuccess: (saved) => setData(saved),
    },
  );

  return {
    ...data,
    /** The flags could not be read. */
    isUnknown: !known && !isLoading,
    reload,
    isDisabled: save.isBusy || isLoading || !details,
    toggle: (flag: keyof FollowState) => void save.run({ [flag]: !data[flag] }),
  };
}
