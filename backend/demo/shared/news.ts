import type { Catalogue } from '../catalogue/catalogue.ts';
import { uuid } from '../ids.ts';
import { daysAgo } from '../moments.ts';
import type { Rows } from '../rows.ts';

type Post = {
  days: number;
  title: string;
  excerpt: string | null;
  body: string;
  isPersian?: boolean;
};

const posts: Post[] = [
  {
    days: 2,
    title: 'Tidewater Line: what the fifth episode hides in plain sight',
    excerpt: 'Four details that only make sense once the phone has rung.',
    body: 'The call comes **late**, but the room has known for half an hour. Look at the clock, the coat and the second cup.\n\n## The clock\n\nIt has been eleven minutes slow since the first season.',
  },
  {
    days: 6,
    title: 'A harbour built in a hangar',
    excerpt: 'How forty people flooded a hall without getting the piano wet.',
    body: 'Most of the quay is made of wood, paint and patience. The water is real, and so was the cold.',
  },
  {
    days: 13,
    title: 'خط جزر و مد: چرا همه از این سریال حرف می‌زنند؟',
    excerpt: 'نگاهی کوتاه به فصل دوم، بدون لو دادن داستان.',
    body: 'فصل دوم آرام‌تر شروع می‌شود، اما هر قسمت یک در تازه باز می‌کند.',
    isPersian: true,
  },
  {
    days: 21,
    title: 'The second season in one page',
    excerpt: null,
    body: 'New faces, old debts, and a school play. **Everything you need** before you go on, and nothing you would rather find out yourself.',
  },
  {
    days: 34,
    title: 'It is back: Tidewater Line returns this month',
    excerpt: 'Ten new episodes, one each week.',
    body: 'A year after the lamp went out, the ferry runs again.',
  },
  {
    days: 120,
    title: 'Ines Marlow on learning to tie knots',
    excerpt: 'She can still do eleven of them, two behind her back.',
    body: 'The knots were supposed to be done by a double. The double got seasick.',
  },
  {
    days: 260,
    title: 'Five series for people who have finished Tidewater Line',
    excerpt: 'Salt, ledgers and at least one lighthouse.',
    body: '1. The Salt Ledger\n2. Bramble House\n3. Paper Compass\n4. Motel Meridian\n5. Marlow Bridge, soon',
  },
];

/** The seven posts about S01: two pages on its news tab. */
export function newsRows(catalogue: Catalogue): Rows {
  const { id } = catalogue.byLabel('S01');
  return {
    blog_posts: posts.map(({ days, title, excerpt, body, isPersian = false }, index) => ({
      id: uuid('news', index),
      slug: `tidewater-line-${posts.length - index}`,
      title,
      excerpt,
      body_md: body,
      // The third from last has no picture. The others are served by this server.
      cover_url: index === 4 ? null : `/images/tmdb/t/p/w780/b-${id}-${index + 1}.jpg`,
      locale: isPersian ? 'fa' : 'en',
      audiences: ['ir', 'com'],
      titles: [`tv:${id}`],
      published_at: daysAgo(catalogue.start, days),
    })),
  };
}
