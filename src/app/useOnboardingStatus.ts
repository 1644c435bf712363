import { useLoad } from '@/core/loading/useLoad';
import { getOnboardingStatus } from '@/onboarding/onboardingStatus';

/** Whether the user has finished onboarding; undefined until that is known. */
export function useOnboardingStatus(userId: string | undefined) {
  const status = useLoad(() => getOnboardingStatus(userId), {
    key: userId,
    enabled: Boolean(userId),
  });
  return [status.data, () => status.setData(true)] as const;
}
