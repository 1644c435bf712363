import { parseVideoTitle } from '../../supabase/functions/import-featured-video/video.ts';

test.each([
  ['Dune: Part Two | Official Trailer 3', 'Dune: Part Two'],
  ['Official Trailer | Dune: Part Two', 'Dune: Part Two'],
  [
    'Mission: Impossible – The Final Reckoning | New Clip',
    'Mission: Impossible – The Final Reckoning',
  ],
  ['The Final Season - Official Final Trailer (2026)', 'The Final Season'],
  ['New Girl Season 2 Official Teaser Trailer', 'New Girl'],
  ['Season 2 Teaser • Severance', 'Severance'],
  ['Trailer', 'Trailer'],
])('the video "%s" belongs to "%s"', (title, name) => {
  expect(parseVideoTitle(title).name).toBe(name);
});
