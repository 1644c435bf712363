import { onUserChange } from '@/core/account/userChange';
import { deviceStorage } from '@/core/deviceStorage';

import type { BadgeState } from './badgeRules';

export type UnlockedBadge = Omit<BadgeState, 'progressPct'>;

export type BadgeRewards = { newlyUnlocked: UnlockedBadge[]; showImportWelcome: boolean };

export type BadgeRewardQueueEntry = BadgeRewards & { createdAt: number };

const QUEUE_KEY = 'vondrel:badge_reward_queue_v1';

// The key is one for the whole device, and a session can also end without the sign-out button.
onUserChange(() => void clearBadgeRewardQueue());

/** Stores the next celebration in place of any that waits. */
export async function enqueueBadgeRewards({
  newlyUnlocked,
  showImportWelcome = false,
}: Partial<BadgeRewards>): Promise<void> {
  if (!newlyUnlocked?.length) return;
  const entry: BadgeRewardQueueEntry = { newlyUnlocked, showImportWelcome, createdAt: Date.now() };
  await deviceStorage.setItem(QUEUE_KEY, JSON.stringify(entry));
}

export async function peekBadgeRewardQueue(): Promise<BadgeRewardQueueEntry | null> {
  try {
    const entry = JSON.parse((await deviceStorage.getItem(QUEUE_KEY)) ?? 'null');
    return Array.isArray(entry?.newlyUnlocked) ? entry : null;
  } catch {
    return null;
  }
}

export function clearBadgeRewardQueue(): Promise<void> {
  return deviceStorage.removeItem(QUEUE_KEY);
}
