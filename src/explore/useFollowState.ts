import {
  EMPTY_FOLLOW_STATE,
  type EntityType,
  type FollowState,
  getFollowState,
  type PersonRole,
  setFollowState,
} from '@/catalog/followedEntities';
import { useAction } from '@/core/useAction';
import { useFocusLoad } from '@/core/useFocusLoad';

export type FollowControl = ReturnType<typeof useFollowState>;

type Details = { name: string; imagePath: string | null; role?: PersonRole | null };

/** The follow and favourite flags of a person or company. A refused change is rolled back silently. */
export function useFollowState(
  entityType: EntityType | null,
  tmdbId: number | null | undefined,
  details: Details | null | undefined,
) {
  const entity = { entityType, tmdbId };
  const { data, setData, isLoading } = useFocusLoad(() => getFollowState(entity), {
    key: entity,
    initial: EMPTY_FOLLOW_STATE,
  });
  const save = useAction(
    (next: FollowState, prev: FollowState) =>
      setFollowState({ ...entity, ...details, ...next, prev }),
    {
      optimistic: (next) => setData(next),
      onSuccess: ({ ok }, next, prev) => setData(ok ? next : prev),
    },
  );

  return {
    ...data,
    // Both flags are written together: a write before they are known would clear the other one.
    isDisabled: save.isBusy || isLoading || !details,
    toggle: (flag: keyof FollowState) => void save.run({ ...data, [flag]: !data[flag] }, data),
  };
}
