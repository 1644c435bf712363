import { deviceStorage } from '@/core/deviceStorage';

import { nonNegative } from './xpRules';

type UserId = string | null | undefined;

const keyOf = (userId: string) => `vondrel:level_ack_v1_${userId}`;

/** The last level celebrated on this device. Like the other functions here, it never rejects. */
export async function getAcknowledgedLevel(userId: UserId): Promise<number | null> {
  const stored = userId && (await deviceStorage.getItem(keyOf(userId)).catch(() => null));
  return stored && Number.isFinite(Number(stored)) ? Number(stored) : null;
}

export async function acknowledgeLevel(userId: UserId, level: unknown): Promise<void> {
  if (!userId) return;
  await deviceStorage.setItem(keyOf(userId), String(Math.floor(nonNegative(level))));
}

/** Stores the level unless one is stored already. */
export async function seedAcknowledgedLevel(userId: UserId, level: number): Promise<void> {
  if ((await getAcknowledgedLevel(userId)) === null) await acknowledgeLevel(userId, level);
}
