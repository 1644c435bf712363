import { Image } from 'expo-image';
import { useEffect } from 'react';
import { AppState } from 'react-native';

import { supabase } from '@/core/backend/supabase';
import { invalidateAll } from '@/core/loading/epochs';
import { isExpired } from '@/core/values/calendarDay';
import { syncWidgets } from '@/widget/syncWidgets';

/** After this long in the background, all cached data counts as stale. */
const AWAY_LIMIT_MS = 600_000;

/** On leaving, clears the image cache and refreshes the widgets; on return, invalidates stale data. */
export function useAppState(): void {
  useEffect(() => {
    let last = AppState.currentState;
    let leftAt: number | undefined;

    const subscription = AppState.addEventListener('change', (next) => {
      if (last === 'active' && next !== 'active') {
        leftAt = Date.now();
        Image.clearMemoryCache().catch(() => {});
        void syncWidgets();
      }
      if (last !== 'active' && next === 'active') {
        supabase.auth.getSession().catch(() => {});
        if (leftAt !== undefined && isExpired(leftAt, AWAY_LIMIT_MS)) invalidateAll();
        leftAt = undefined;
      }
      last = next;
    });
    return () => subscription.remove();
  }, []);
}
