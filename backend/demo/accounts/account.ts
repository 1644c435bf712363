import type { ProfileRow } from '@/core/backend/database';

export type Account = {
  /** The local part of the e-mail address. */
  name: string;
  /** Days before the start. */
  joined: number;
  /** The user metadata of the auth service. */
  person?: { name: string; full_name: string };
  profile: Partial<Omit<ProfileRow, 'id' | 'created_at'>>;
};

/** A face as avatar. At each start the server puts its own address before the path. */
export function portrait(personId: number): string {
  return `/images/tmdb/t/p/w185/f-${personId}-1.jpg`;
}
