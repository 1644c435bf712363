import { useEffect, useState } from 'react';

import { decideTogetherAccess } from '@/app/useTogetherAccess';
import { getShowTogetherTabCache, subscribeShowTogetherTab } from '@/core/account/showTogetherTab';
import { getTogetherAccessCache } from '@/core/account/togetherAccess';
import { supabase } from '@/core/backend/supabase';

/** The Together tab exists for a member with access, and has a button unless they have hidden it. */
export function useTogetherTab() {
  const [access, setAccess] = useState(() => getTogetherAccessCache() ?? true);
  const [shown, setShown] = useState(getShowTogetherTabCache);

  useEffect(() => {
    let mounted = true;
    supabase.auth
      .getSession()
      .then(({ data, error }) => {
        if (mounted && !error) setAccess(decideTogetherAccess(data.session?.user.email));
      })
      .catch(() => {});
    const { data } = supabase.auth.onAuthStateChange((event, session) => {
      if (event === 'SIGNED_OUT') setAccess(decideTogetherAccess(undefined));
      else if (session?.user.email) setAccess(decideTogetherAccess(session.user.email));
    });
    const endSubscription = subscribeShowTogetherTab(setShown);
    return () => {
      mounted = false;
      data.subscription.unsubscribe();
      endSubscription();
    };
  }, []);

  return { hasAccess: access, isShown: access && shown };
}
