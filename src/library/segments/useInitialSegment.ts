import { useNavigation } from '@react-navigation/native';
import { useEffect } from 'react';

import { useRouteParams } from '@/core/navigation';

import { SHOW_SEGMENT_KEYS, type ShowSegmentKey } from './segments';

declare global {
  interface RouteParams {
    WatchlistHome: { initialSegment?: string } | undefined;
  }
}

/** Applies the route's `initialSegment` once, so that it does not override later choices. */
export function useInitialSegment(select: (segment: ShowSegmentKey) => void): void {
  const navigation = useNavigation();
  const wanted = useRouteParams('WatchlistHome')?.initialSegment;
  useEffect(() => {
    if (!wanted) return;
    const segment = SHOW_SEGMENT_KEYS.find((key) => key === wanted);
    if (segment) select(segment);
    navigation.setParams({ initialSegment: undefined });
  }, [wanted, select, navigation]);
}
