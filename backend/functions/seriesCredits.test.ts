import { fillInCredits } from '../../supabase/functions/tmdb-proxy/seriesCredits.ts';

const actor = (name: string, order: number, ...counts: number[]) => ({
  ...{ id: order, name, order },
  roles: counts.map((episode_count) => ({ character: `${name} ${episode_count}`, episode_count })),
  total_episode_count: counts.reduce((sum, count) => sum + count, 0),
});
const worker = (name: string, department: string, job: string, episode_count: number) => ({
  ...{ id: episode_count, name, department, total_episode_count: episode_count },
  jobs: [{ job, episode_count }],
});

test('the cast is ordered by episodes and billing, each with the main role, and the directors follow', () => {
  const details = {
    credits: { cast: [{ name: 'New' }], crew: [] },
    aggregate_credits: {
      cast: [
        actor('Guest', 500, 1),
        actor('Voice', 9, 3, 20),
        actor('New', 1, 8),
        actor('Lead', 0, 8),
      ],
      crew: [
        worker('Once', 'Directing', 'Director', 1),
        worker('Cutter', 'Editing', 'Editor', 30),
        worker('Often', 'Directing', 'Director', 6),
      ],
    },
  };
  fillInCredits('/tv/7?append_to_response=credits', details);
  expect(details.credits).toMatchObject({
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
  });
});

test('a cast that is announced for a series without episodes stays', () => {
  const credits = { cast: [{ name: 'New' }] };
  const details = { credits, aggregate_credits: { cast: [], crew: [] } };
  fillInCredits('/tv/7?append_to_response=credits', details);
  expect(details).toEqual({ credits });
});
