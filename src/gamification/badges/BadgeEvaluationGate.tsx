import { type PropsWithChildren, useEffect, useState } from 'react';

import { subscribeBadgeEvaluation } from '@/core/rewardSignals';
import { mustRewardsWait, subscribeRewardsWait } from '@/gamification/rewardsWait';
import { ErrorBoundary } from '@/ui/screen/ErrorBoundary';

import { BadgeRewardOverlay } from './BadgeRewardOverlay';
import { enqueueBadgeRewards } from './rewardQueue';

/** More new badges than this are earned without a celebration. */
const MAX_CELEBRATED = 8;

/** Evaluates on request, one at a time and under no prompt or sheet. Returns a function that stops it. */
function evaluateOnRequest(onQueued: () => void): () => void {
  let isRunning = false;
  let isPending = false;
  let isStopped = false;

  async function evaluate() {
    if (isRunning) return;
    isPending = mustRewardsWait();
    if (isPending) return;
    isRunning = true;
    try {
      const { unlockDueBadges } = await import('./badgeService');
      const newlyUnlocked = await unlockDueBadges();
      if (isStopped || newlyUnlocked.length === 0 || newlyUnlocked.length > MAX_CELEBRATED) return;
      await enqueueBadgeRewards({ newlyUnlocked });
      onQueued();
    } catch {
      // The next request tries again.
    } finally {
      isRunning = false;
    }
  }

  const subscriptions = [
    subscribeBadgeEvaluation(evaluate),
    subscribeRewardsWait(() => {
      if (isPending && !mustRewardsWait()) void evaluate();
    }),
  ];
  return () => {
    isStopped = true;
    subscriptions.forEach((unsubscribe) => unsubscribe());
  };
}

/** Unlocks badges after the member's actions, and celebrates them above its children. */
export function BadgeEvaluationGate({
  userId,
  children,
}: PropsWithChildren<{ userId?: string | null }>) {
  const [celebratedUserId, setCelebratedUserId] = useState<string>();
  useEffect(
    () => (userId ? evaluateOnRequest(() => setCelebratedUserId(userId)) : undefined),
    [userId],
  );

  return (
    <>
      {children}
      <ErrorBoundary tag="[badges] celebration failed to render:">
        <BadgeRewardOverlay
          active={!!userId && userId === celebratedUserId}
          onDone={() => setCelebratedUserId(undefined)}
        />
      </ErrorBoundary>
    </>
  );
}
