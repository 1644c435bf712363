import type { Session } from '@supabase/supabase-js';
import { useEffect, useState } from 'react';

import { supabase } from '@/core/supabase';

/** The backend session: undefined while it is not known yet, null when nobody is signed in. */
export type AuthSession = Session | null | undefined;

/** Mirrors the client's session, which the client itself stores and renews. */
export function useSession(): AuthSession {
  const [session, setSession] = useState<AuthSession>();

  useEffect(() => {
    void supabase.auth.getSession().then(({ data }) => setSession(data.session));
    const { data } = supabase.auth.onAuthStateChange((_event, next) => setSession(next));
    return () => data.subscription.unsubscribe();
  }, []);

  return session;
}
