import type { Json } from '@/core/backend/database.types';
import { supabase } from '@/core/backend/supabase';

import {
  type LevelConfigRow,
  NO_PROGRESS,
  type PartialXpProgress,
  type XpProgress,
} from './levels';
import type { XpEvent, XpRule } from './xpRules';

/** The standing now, and the awards after the given time, oldest first. `read_at` is by the backend's clock. */
export type XpFeedbackResult = PartialXpProgress & { events: XpEvent[]; read_at?: string };

// Every function here throws the backend's error.

export async function getXpProgress(): Promise<XpProgress | null> {
  const { data } = await supabase.rpc('get_my_xp_progress').throwOnError();
  return data as XpProgress | null;
}

export async function getXpHistory({
  limit = 50,
  offset = 0,
  category,
}: { limit?: number; offset?: number; category?: string | null } = {}): Promise<XpEvent[]> {
  const p_category = category && category !== 'all' ? category : undefined;
  const { data } = await supabase
    .rpc('get_my_xp_history', { p_limit: limit, p_offset: offset, p_category })
    .throwOnError();
  return Array.isArray(data) ? (data as XpEvent[]) : [];
}

export async function getXpFeedback({
  after = null,
  limit = 20,
}: { after?: string | null; limit?: number } = {}): Promise<XpFeedbackResult> {
  const { data } = await supabase
    .rpc('get_my_xp_feedback', { p_after: after ?? undefined, p_limit: limit })
    .throwOnError();
  return (data as XpFeedbackResult | null) ?? { ...NO_PROGRESS, events: [] };
}

export async function listLevelConfig({ activeOnly = true } = {}): Promise<LevelConfigRow[]> {
  const all = supabase.from('level_config').select('level, required_xp, title, is_active');
  const query = activeOnly ? all.eq('is_active', true) : all;
  return (await query.order('level').throwOnError()).data;
}

/** No screen calls this. @public */
export async function listXpRules({ activeOnly = true } = {}): Promise<XpRule[]> {
  const all = supabase.from('xp_rules').select('event_type, xp, daily_cap, is_active');
  const query = activeOnly ? all.eq('is_active', true) : all;
  return (await query.order('event_type').throwOnError()).data;
}

/** No screen calls this. @public */
export async function getUserGamification(): Promise<Json> {
  return (await supabase.rpc('get_my_gamification').throwOnError()).data;
}

/**
 * Only the backend's triggers grant XP: the response says whether they have, and nothing is written.
 * No screen calls this. @public
 */
export async function awardXp(award: {
  eventType?: string;
  referenceType?: string;
  referenceId?: string | number;
  metadata?: Record<string, Json> | null;
}): Promise<Json> {
  const { eventType, referenceType, referenceId, metadata } = award;
  if (!eventType || !referenceType || !referenceId) {
    throw new Error('eventType, referenceType, and referenceId are required');
  }
  const { data } = await supabase
    .rpc('award_xp', {
      p_event_type: eventType,
      p_reference_type: referenceType,
      p_reference_id: String(referenceId),
      p_metadata: metadata ?? {},
    })
    .throwOnError();
  return data;
}
