import type { NewRow } from '@/core/backend/database';

import { makeAccounts } from './accounts.ts';
import type { Catalogue } from '../catalogue/catalogue.ts';
import { memberId, uuid } from '../ids.ts';
import { ANSWERED_THREAD, TEAM_ANSWER } from '../mina/feedback.ts';
import { daysAgo, minutesAgo } from '../moments.ts';
import type { Rows } from '../rows.ts';

type Notice = Omit<NewRow<'notifications'>, 'user_id'>;

const GROUP = 'Friday Film Table';

/** Builds each kind of notice, with targets that exist. */
function noticesOf(catalogue: Catalogue) {
  const accounts = makeAccounts(catalogue);
  const person = (member: string) => {
    const { username, display_name, avatar_url } = accounts.find(
      ({ name }) => name === member,
    )!.profile;
    return { username, display_name: display_name ?? username, avatar_url };
  };
  const about = (type: string, label: string, body: string) => {
    const title = catalogue.byLabel(label);
    return {
      type,
      title: title.name,
      body,
      media_type: title.mediaType,
      tmdb_id: title.id,
      poster_path: title.posterPath,
      target_screen: title.mediaType === 'tv' ? 'show_detail' : 'movie_detail',
    } satisfies Notice;
  };
  return {
    about,
    follower(member: string): Notice {
      const payload = { ...person(member), follower_id: memberId(member) };
      const title = `${payload.display_name} started following you`;
      return {
        type: 'new_follower',
        title,
        body: `@${payload.username}`,
        target_screen: 'public_profile',
        payload,
      };
    },
    feed(type: string, member: string, deed: string, body: string): Notice {
      const payload = person(member);
      return {
        type,
        title: `${payload.display_name} ${deed}`,
        body,
        target_screen: 'feed',
        payload,
      };
    },
    group: (body: string): Notice => ({
      type: 'together',
      title: GROUP,
      body,
      target_screen: 'together_group',
      payload: { group_id: uuid('group', GROUP) },
    }),
    watched(
      label: string,
      episode?: { season: number; episode: number; episode_code: string },
    ): Notice {
      const notice = about('watch_feedback', label, 'What did you think?');
      const { title, tmdb_id, media_type, poster_path } = notice;
      const payload = { title, tmdb_id, media_type, poster_path, ...episode };
      return { ...notice, title: `You watched ${title}`, target_screen: 'quick_feedback', payload };
    },
    /** The recap of the last month or year that had ended so many days ago. */
    recap(kind: 'month' | 'year', days: number): Notice {
      const sent = new Date(daysAgo(catalogue.start, days));
      const year = sent.getUTCFullYear();
      const month = new Date(Date.UTC(year, sent.getUTCMonth() - 1));
      const monthName = month.toLocaleString('en-US', { month: 'long', timeZone: 'UTC' });
      return {
        type: `${kind}ly_recap`,
        title: `Your ${kind === 'year' ? year - 1 : monthName} recap is ready`,
        body: 'See what you watched.',
        target_screen: 'recap',
        payload: {
          kind,
          period: kind === 'year' ? String(year - 1) : month.toISOString().slice(0, 7),
        },
      };
    },
    announcement: {
      type: 'admin_broadcast',
      title: 'Watch nights are here',
      body: 'Pick a title with your group, set a time and press play together.',
      target_screen: 'link',
      // At each start, the server puts its own address before this path.
      payload: { link: '/blog/watch-nights' },
    } satisfies Notice,
  };
}

/** Mina has two pages with three unread entries; Kian has twelve, all unread. */
export function inboxRows(catalogue: Catalogue): Rows {
  const { start } = catalogue;
  const { about, follower, feed, group, watched, recap, announcement } = noticesOf(catalogue);
  const poll = group('A new poll is open: What do we watch next Friday?');
  const watchNight = group(
    `A watch night has been scheduled for ${catalogue.byLabel('F30').name}.`,
  );
  const episode = (label: string, code: string) =>
    about('tv_new_episodes', label, `${code} is out now.`);

  // By age in days, newest first; 0 is a few minutes ago.
  const mina: [number, Notice][] = [
    [0, episode('S01', 'S2E5')],
    [0, follower('kofi_b')],
    [0, feed('feed_like', 'leo_parsa', 'liked your post', 'Tidewater Line')],
    [1, watched('S01', { season: 2, episode: 2, episode_code: 'S2E2' })],
    [
      1,
      {
        type: 'feedback_reply',
        title: 'Vondrel replied to your feedback',
        body: TEAM_ANSWER,
        target_screen: 'feedback',
        payload: { feedback_id: ANSWERED_THREAD },
      },
    ],
    [1, episode('S06', 'S3E1')],
    [1, about('new_trailers', 'F05', 'A new trailer is out.')],
    [1, poll],
    [1, feed('feed_comment', 'friend', 'commented on your post', 'That last scene on the pier!')],
    [2, watchNight],
    [
      2,
      {
        type: 'badge_unlocked',
        title: 'Badge unlocked: 7 Day Streak',
        body: 'Log watches 7 days in a row.',
        target_screen: 'badges',
      },
    ],
    [2, about('tv_new_series', 'S14', 'A new series premieres today.')],
    [2, about('xp_activity', 'S01', 'You earned XP for watching an episode.')],
    [3, about('movie_theater_releases', 'F03', 'Now in theaters.')],
    [4, episode('S02', 'S1E10')],
    [5, about('movie_digital_releases', 'F02', 'Now available digitally.')],
    [7, episode('S07', 'S3E5')],
    [8, announcement],
    [9, about('cinemascore_grade', 'F01', 'Audiences gave it an A-.')],
    [10, watched('F19')],
    [11, about('followed_updates', 'F08', 'A release date is set.')],
    [
      19,
      {
        type: 'level_up',
        title: 'You reached a new level',
        body: 'See the badges that got you there.',
        target_screen: 'badges',
      },
    ],
    [25, about('on_this_day', 'F01', 'You watched it a year ago today.')],
    [32, recap('month', 32)],
    [33, follower('omid_film')],
    [40, recap('year', 40)],
  ];
  const kian: [number, Notice][] = [
    [0, feed('feed_like', 'omid_film', 'liked your post', 'Tidewater Line')],
    [1, poll],
    [1, watched('S34', { season: 2, episode: 3, episode_code: 'S2E3' })],
    [2, episode('S34', 'S2E3')],
    [2, about('tv_new_series', 'S14', 'A new series premieres today.')],
    [3, about('movie_theater_releases', 'F03', 'Now in theaters.')],
    [4, episode('S02', 'S1E10')],
    [8, announcement],
    [9, episode('S34', 'S2E2')],
    [11, episode('S02', 'S1E9')],
    [12, follower('demo')],
    [32, recap('month', 32)],
  ];

  const inbox = (
    member: string,
    entries: [number, Notice][],
    isUnread: (days: number) => boolean,
  ) =>
    entries.map(([days, notice], index) => {
      const created_at = days
        ? daysAgo(start, days, 104 - index)
        : minutesAgo(start, 4 + index * 5);
      return {
        ...notice,
        id: uuid('notice', member, index),
        user_id: memberId(member),
        created_at,
        is_read: !isUnread(days),
        read_at: isUnread(days) ? null : created_at,
      };
    });
  return {
    notifications: [
      ...inbox('demo', mina, (days) => days === 0),
      ...inbox('friend', kian, () => true),
    ],
  };
}
