import {
  commentDirection,
  commentText,
  feedActivityText,
  type FeedPost,
  isFeedWorthyContent,
} from './posts';
import { buildFeedTimeline, type CommunityInsightSection, pickInsightHighlights } from './timeline';

const post = (fields: Partial<FeedPost>) =>
  ({ title: 'Dune', activity_type: 'watched', ...fields }) as FeedPost;
const section = (id: string, titles: number[]) =>
  ({
    id,
    items: titles.map((tmdb_id) => ({ tmdb_id, media_type: 'tv' })),
  }) as CommunityInsightSection;

test.each<[Partial<FeedPost>, string, boolean]>([
  [{ thought: ' ' }, 'Member watched Dune', false],
  [{ rating: 8, season_number: 1, episode_number: 2 }, 'Member rated Dune · S01E02', true],
  [
    { rating: 8, season_number: 1, episode_number: 2, subtitle: 'قسمت ۲' },
    'Member rated Dune · S01E02 · Episode 2',
    true,
  ],
  [
    { thought: 'Sand', season_number: 0, episode_number: 3, subtitle: ' Pilot ' },
    'Member on Dune · S00E03 · Pilot',
    true,
  ],
  [
    { activity_type: 'finished_show', season_number: 1, episode_number: 2 },
    'Member finished Dune',
    true,
  ],
  [{ activity_type: 'finished_season', season_number: 2 }, 'Member finished Dune · Season 2', true],
  [{ activity_type: 'added_watchlist' }, 'Member added Dune · to their watchlist', false],
])('%j reads "%s"', (fields, text, isShown) => {
  const one = post(fields);
  expect(feedActivityText(one)).toBe(text);
  expect(isFeedWorthyContent({ ...one, activityType: one.activity_type })).toBe(isShown);
});

test.each([
  ['@ava_lin سلام!', 'rtl', '\u200f\u2068@ava_lin\u2069 سلام!'],
  ['\u2068@ava_lin\u2069 سلام!', 'rtl', null],
  ['@ava_lin 10/10, yes', 'ltr', '@ava_lin 10/10, yes'],
  ['@آوا Hello', 'ltr', '@آوا Hello'],
  ['سلام!', 'auto', 'سلام!'],
  ['@ava_lin ', 'auto', '@ava_lin '],
])('the comment %j reads %s', (text, direction, shown) => {
  expect(commentDirection(text)).toBe(direction);
  if (shown) expect(commentText(text)).toBe(shown);
});

test('insights are picked in passes, each title once', () => {
  const picked = pickInsightHighlights([section('a', [1, 0, 2, 4]), section('b', [1, 3, 2])]);
  expect(picked.map(({ sectionId, item }) => sectionId + item.tmdb_id)).toEqual([
    'a1',
    'b3',
    'a2',
    'a4',
  ]);
});

test.each([
  [0, [0, 1]],
  [1, [1]],
  [3, [3]],
  [10, [6, 11]],
  [30, [12, 23, 32]],
])('with %i posts the insights stand at %j', (count, places) => {
  const posts = Array.from({ length: count }, (_, id) => post({ id: String(id) }));
  const timeline = buildFeedTimeline(posts, [section('trending', [1, 2, 3, 4])]);
  expect(timeline.flatMap(({ kind }, place) => (kind === 'insight' ? place : []))).toEqual(places);
  expect(timeline).toHaveLength(count + places.length);
});
