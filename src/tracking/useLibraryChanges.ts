import { useEffect, useEffectEvent } from 'react';

import { type LibraryChange, onLibraryChange } from './libraryChanges';

/**
 * Keeps a mounted screen up to date with the user's writes, above all those that end after the user has
 * gone back to it. `merge` changes the screen's data without a request, keeps rows that did not change,
 * and skips those that an action of the screen is about to change itself.
 */
export function useLibraryChanges(merge: (change: LibraryChange) => void): void {
  const onChange = useEffectEvent(merge);
  useEffect(() => onLibraryChange((change) => onChange(change)), []);
}
