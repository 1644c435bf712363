import { useEffect, useEffectEvent } from 'react';

import { onFollowChange } from './follows';

/** Shows each follow and unfollow on a mounted screen, at once and also its rollback. */
export function useFollowChanges(show: (userId: string, following: boolean) => void): void {
  const onChange = useEffectEvent(show);
  useEffect(() => onFollowChange(({ key, value }) => onChange(key, value)), []);
}
