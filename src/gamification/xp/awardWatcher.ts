import { createQueue } from '@/core/async/queue';
import { supabase } from '@/core/backend/supabase';
import { logWarning } from '@/core/log';
import { canDeliver, NOTIFICATION_TYPES } from '@/core/notifications/deliveryRules';
import { getNotificationSettings } from '@/core/notifications/notificationSettings';

import {
  acknowledgeLevel,
  getAcknowledgedLevel,
  seedAcknowledgedLevel,
} from './levelAcknowledgement';
import type { PartialXpProgress } from './levels';
import { shouldCelebrateLevelUp, shouldShowXpToast, type XpEvent } from './xpRules';
import { getXpFeedback, getXpProgress } from './xpService';

export type LevelUp = { level: number; title: string; totalXp: number };

type Listeners = { onAward(award: XpEvent): void; onLevelUp(levelUp: LevelUp): void };

/** Read anew for every announcement. Unreadable settings count as on. */
async function readSwitches() {
  const settings = await getNotificationSettings().catch(() => null);
  const isOn = (type: string) => !settings || canDeliver(settings, type, 'in_app');
  return { xp: isOn(NOTIFICATION_TYPES.XP_ACTIVITY), levelUp: isOn(NOTIFICATION_TYPES.LEVEL_UP) };
}

type Switches = Awaited<ReturnType<typeof readSwitches>>;

/**
 * Reports each of one user's new awards once, whether the realtime channel or a poll brings it, and
 * each level reached since the start. Its steps run one at a time, and none rejects.
 */
export function watchAwards(userId: string, { onAward, onLevelUp }: Listeners) {
  const enqueue = createQueue();
  const seenIds = new Set<string>();
  /** Awards from the channel that wait for their turn. */
  const arrived: XpEvent[] = [];
  let cursor = new Date().toISOString();
  let knownLevel: number | null = null;
  let channel: ReturnType<typeof supabase.channel> | undefined;
  let isStopped = false;

  const run = (step: () => Promise<void>) =>
    enqueue(async () => (isStopped ? undefined : step())).catch((error) =>
      logWarning('[xp] check failed:', error),
    );
  const isNew = (award: XpEvent) =>
    !!award.id && !seenIds.has(award.id) && shouldShowXpToast(award);

  async function announce(
    awards: XpEvent[],
    progress: PartialXpProgress | null,
    switches: Switches,
  ) {
    // The responses may be those of the next user.
    if (isStopped) return;
    for (const award of awards) {
      if (!isNew(award)) continue;
      seenIds.add(award.id);
      if (switches.xp) onAward(award);
      cursor = award.created_at ?? cursor;
    }
    if (!progress) return;
    const { level, title, total_xp: totalXp } = progress;
    const hasRisen = shouldCelebrateLevelUp({ previousLevel: knownLevel, newLevel: level });
    knownLevel = level;
    if (!hasRisen || !switches.levelUp || awards.length === 0) return;
    onLevelUp({ level, title, totalXp });
    await acknowledgeLevel(userId, level);
  }

  /** A season ticked at once brings many awards; they share one read of settings and progress. */
  async function announceArrived() {
    const awards = arrived.splice(0).filter(isNew);
    if (awards.length === 0) return;
    const [switches, progress] = await Promise.all([
      readSwitches(),
      getXpProgress().catch(() => null),
    ]);
    await announce(awards, progress, switches);
  }

  async function poll() {
    const [switches, feedback] = await Promise.all([
      readSwitches(),
      getXpFeedback({ after: cursor }),
    ]);
    await announce(feedback.events, feedback, switches);
  }

  async function start() {
    // Levels gained while the app was closed are not celebrated.
    const feedback = await getXpFeedback({ after: cursor, limit: 1 }).catch(() => null);
    // By a phone's slow clock, the awards of the last hour would be new.
    cursor = feedback?.read_at ?? cursor;
    if (feedback && !isStopped) await seedAcknowledgedLevel(userId, feedback.level);
    knownLevel = feedback?.level ?? (await getAcknowledgedLevel(userId));
    if (isStopped) return;
    channel = supabase
      .channel(`xp_events_feedback_${userId}`)
      .on<XpEvent>(
        'postgres_changes',
        { event: 'INSERT', schema: 'public', table: 'xp_events', filter: `user_id=eq.${userId}` },
        (change) => {
          arrived.push(change.new);
          void run(announceArrived);
        },
      )
      .subscribe();
  }

  void run(start);
  return {
    check: () => run(poll),
    stop() {
      isStopped = true;
      if (channel) void supabase.removeChannel(channel);
    },
  };
}
