import type { Session } from '@supabase/supabase-js';
import { useEffect, useState } from 'react';

import { readStoredSession } from '@/core/backend/storedSession';
import { supabase } from '@/core/backend/supabase';

/** The backend session: undefined while it is not known yet, null when nobody is signed in. */
export type AuthSession = Session | null | undefined;

/** Mirrors the client's session, which the client itself stores and renews. */
export function useSession(): AuthSession {
  const [session, setSession] = useState<AuthSession>();

  useEffect(() => {
    const settle = (found: Session | null) =>
      setSession((current) => (current === undefined ? found : current));
    async function restore() {
      const stored = await readStoredSession();
      if (stored) settle(stored);
      const found = await supabase.auth.getSession().then(
        ({ data }) => data.session,
        // The client cannot read its storage.
        () => null,
      );
      if (found) setSession(found);
      else settle(null);
    }
    void restore();
    const { data } = supabase.auth.onAuthStateChange((event, next) => {
      // Offline, the client may report no session; only a sign-out ends a session.
      if (next || event === 'SIGNED_OUT') setSession(next);
    });
    return () => data.subscription.unsubscribe();
  }, []);

  return session;
}
