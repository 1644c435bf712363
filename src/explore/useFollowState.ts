import {
  changeFollowState,
  EMPTY_FOLLOW_STATE,
  type EntityType,
  type FollowState,
  getFollowState,
  type PersonRole,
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
    (change: Partial<FollowState>) => changeFollowState({ ...entity, ...details }, change),
    {
      tag: '[followedEntities] change failed:',
      optimistic: (change) => {
        setData({ ...data, ...change });
        return () => setData(data);
      },
      onSuccess: (saved) => setData(saved),
    },
  );

  return {
    ...data,
    isDisabled: save.isBusy || isLoading || !details,
    toggle: (flag: keyof FollowState) => void save.run({ [flag]: !data[flag] }),
  };
}
