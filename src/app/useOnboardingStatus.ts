import { useEffect, useState } from 'react';

import { getOnboardingStatus } from '@/onboarding/onboardingStatus';

/** Whether the member has finished the first run; undefined until that is known. */
export function useOnboardingStatus(userId: string | undefined) {
  const [done, setDone] = useState<boolean>();

  useEffect(() => {
    let current = true;
    void (async () => {
      const answer = userId ? await getOnboardingStatus(userId) : undefined;
      if (current) setDone(answer);
    })();
    return () => {
      current = false;
    };
  }, [userId]);

  return [done, () => setDone(true)] as const;
}
