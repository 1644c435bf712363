import { type Account, portrait } from './account.ts';
import type { Catalogue } from '../catalogue/catalogue.ts';
import { communityAccounts } from '../community/members.ts';
import { mina } from '../mina/account.ts';
import { daysAgo } from '../moments.ts';

/** Everybody who can sign in. */
export function makeAccounts(catalogue: Catalogue): Account[] {
  const firstRunDone = (days: number) => ({
    onboarding_completed_at: daysAgo(catalogue.start, days, 20),
  });
  return [
    mina(catalogue),
    {
      name: 'friend',
      joined: 310,
      person: { name: 'Kian', full_name: 'Kian Moradi' },
      profile: {
        username: 'kian',
        display_name: 'Kian Moradi',
        avatar_url: portrait(7_000_102),
        bio: 'One more episode. Then really to bed.',
        performance_diagnostics_enabled: true,
        onboarding_preferences: {
          flow: 'fresh',
          genres: ['thriller', 'action', 'crime'],
          providers: ['netflix'],
          favorites: [],
          people: [],
          notifications: null,
        },
        ...firstRunDone(310),
      },
    },
    {
      name: 'empty',
      joined: 2,
      profile: { username: 'noor', display_name: 'Noor', ...firstRunDone(2) },
    },
    { name: 'new', joined: 0, profile: {} },
    {
      name: 'admin',
      joined: 420,
      profile: {
        username: 'vesta',
        display_name: 'Vesta Admin',
        avatar_url: portrait(7_000_121),
        is_admin: true,
        ...firstRunDone(420),
      },
    },
    ...communityAccounts(catalogue).map((account) => ({
      ...account,
      profile: { ...account.profile, ...firstRunDone(account.joined) },
    })),
  ];
}
