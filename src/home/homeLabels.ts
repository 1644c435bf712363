import type { User } from '@supabase/supabase-js';

import type { Translate } from '@/i18n/textKeys';

const BADGE_KEYS = new Map([
  ['New Episode', 'home.badges.newEpisode'],
  ['Season Premiere', 'home.badges.seasonPremiere'],
  ['Release', 'home.badges.release'],
] as const);

/** The name to greet a user by, its first letter in upper case. */
export function displayName({ user_metadata: meta, email }: Pick<User, 'user_metadata' | 'email'>) {
  const name = String(
    meta?.username || meta?.name || meta?.full_name || email?.split('@')[0] || '',
  );
  return name.charAt(0).toUpperCase() + name.slice(1);
}

export function localizedUpNextBadge(t: Translate, badge: string): string {
  const key = BADGE_KEYS.get(badge as 'Release');
  return key ? t(key) : badge;
}
