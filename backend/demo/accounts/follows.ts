import { between, pickSome } from '../catalogue/random.ts';
import { community, joinedDaysAgo } from '../community/members.ts';
import { memberId, uuid } from '../ids.ts';
import { daysAgo } from '../moments.ts';
import type { Rows } from '../rows.ts';

export const FOLLOWED_BY_MINA = ['friend', 'leo_parsa', 'ava_lin', 'tessa_r', 'jun_ito'];
const FOLLOWING_MINA = ['friend', 'leo_parsa', 'nadia_w', 'omid_film', 'kofi_b'];
const FOLLOWED_BY_KIAN = ['leo_parsa', 'tessa_r', 'carmen_sol'];

/** Who follows whom. Nobody follows Mina but the five. */
export function followRows(start: Date): Rows {
  const follow = (follower: string, followed: string) => {
    const joined = Math.min(joinedDaysAgo(follower) || 300, joinedDaysAgo(followed) || 300);
    return {
      id: uuid('follow', follower, followed),
      follower_id: memberId(follower),
      following_id: memberId(followed),
      created_at: daysAgo(start, between(1, Math.max(1, joined - 1), follower, followed)),
    };
  };
  return {
    follows: [
      ...FOLLOWED_BY_MINA.map((followed) => follow('demo', followed)),
      ...FOLLOWED_BY_KIAN.map((followed) => follow('friend', followed)),
      ...FOLLOWING_MINA.map((follower) => follow(follower, 'demo')),
      ...community.flatMap((follower) => {
        const others = ['friend', ...community].filter((member) => member !== follower);
        const count = between(3, 8, 'follows', follower);
        return pickSome(others, count, 'followed', follower).map((one) => follow(follower, one));
      }),
    ],
  };
}
