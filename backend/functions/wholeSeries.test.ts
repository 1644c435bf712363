import {
  fillInWholeSeries,
  wholeSeriesPath,
} from '../../supabase/functions/tmdb-proxy/wholeSeries.ts';

test.each([
  ['/tv/7', '/tv/7?append_to_response=season%2F1'],
  [
    '/tv/7?language=fa-IR&append_to_response=videos,credits',
    '/tv/7?language=fa-IR&append_to_response=videos%2Ccredits%2Caggregate_credits%2Cseason%2F1',
  ],
  ['/tv/7/credits?language=fa-IR', '/tv/7/aggregate_credits?language=fa-IR'],
  ['/tv/7/season/1/episode/2/credits', '/tv/7/season/1/episode/2/credits'],
  ['/tv/popular?page=2', '/tv/popular?page=2'],
  ['/movie/7/credits', '/movie/7/credits'],
])('%s asks TMDB for %s', (path, wanted) => {
  expect(wholeSeriesPath(path)).toBe(wanted);
});

const actor = (name: string, order: number, ...counts: number[]) => ({
  ...{ id: order, name, order },
  roles: counts.map((episode_count) => ({ character: `${name} ${episode_count}`, episode_count })),
  total_episode_count: counts.reduce((sum, count) => sum + count, 0),
});
const worker = (name: string, job: string, episode_count: number) => ({
  ...{ id: episode_count, name, total_episode_count: episode_count },
  jobs: [{ job, episode_count }],
});
const ofAllSeasons = () => ({
  cast: [actor('Guest', 500, 1), actor('Voice', 9, 3, 20), actor('New', 1, 8), actor('Lead', 0, 8)],
  crew: [
    worker('Once', 'Director', 1),
    worker('Cutter', 'Editor', 30),
    worker('Often', 'Director', 6),
  ],
});

test('who is in most episodes comes first, and of the crew only directors', () => {
  const credits = {
    cast: [
      { name: 'Voice', character: 'Voice 20' },
      { name: 'Lead', order: 1 },
      { name: 'New' },
      { name: 'Guest', order: 3 },
    ],
    crew: [
      { name: 'Often', job: 'Director' },
      { name: 'Once', job: 'Director' },
    ],
  };
  const details = { credits: { cast: [{ name: 'New' }] }, aggregate_credits: ofAllSeasons() };
  fillInWholeSeries('/tv/7?append_to_response=credits', details);
  expect(details).toMatchObject({ credits });
  const alone = ofAllSeasons();
  fillInWholeSeries('/tv/7/credits', alone);
  expect(alone).toMatchObject(credits);
});

test('a cast that is announced for a series without episodes stays', () => {
  const credits = { cast: [{ name: 'New' }] };
  const details = { credits, aggregate_credits: { cast: [] }, episode_run_time: [] };
  fillInWholeSeries('/tv/7?append_to_response=credits', details);
  expect(details).toEqual({ credits, episode_run_time: [] });
});

test.each([
  [[], [50, 24, null, 23, 0, 90], [24]],
  [[45], [50], [45]],
  [undefined, [null], []],
])(
  'a series that TMDB gives the length %j and episodes of %j has %j',
  (stated, runtimes, usual) => {
    const episodes = runtimes.map((runtime) => ({ runtime }));
    const details = { episode_run_time: stated, 'season/1': { episodes } };
    fillInWholeSeries('/tv/7', details);
    expect(details).toEqual({ episode_run_time: usual });
  },
);
