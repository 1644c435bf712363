import { useNavigation, useRoute } from '@react-navigation/native';
import { useEffect, useEffectEvent } from 'react';

/** The parameters of a screen that others can open on one of its segments. */
export type SegmentParams = { initialSegment?: string } | undefined;

/** Applies the route's `initialSegment` once, so that it does not override later choices. */
export function useInitialSegment<Key extends string>(
  keys: readonly Key[],
  select: (segment: Key) => void,
  param: 'initialSegment' | 'initialTab' = 'initialSegment',
): void {
  const navigation = useNavigation();
  const wanted = (useRoute().params as Record<string, string> | undefined)?.[param];
  const apply = useEffectEvent(() => {
    const segment = keys.find((key) => key === wanted);
    if (segment) select(segment);
    navigation.setParams({ [param]: undefined });
  });
  useEffect(() => {
    if (wanted) apply();
  }, [wanted]);
}
