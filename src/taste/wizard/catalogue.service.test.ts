import { signInApp } from '@backend/testing/appMember';

import { fetchActorPage, fetchDirectorPage, fetchSimilarPeople, fetchTitlePage } from './catalogue';

beforeAll(signInApp);

test('a title search has one page of the asked kind; a single letter browses', async () => {
  expect(await fetchTitlePage('tv', ' tidewater ', 0)).toContainEqual(
    expect.objectContaining({ title: 'Tidewater Line', mediaType: 'tv' }),
  );
  expect(await fetchTitlePage('movie', 'tidewater line', 0)).toEqual([]);
  expect(await fetchTitlePage('tv', 'tidewater', 1)).toEqual([]);
  expect(await fetchTitlePage('tv', ' t ', 1)).toEqual(await fetchTitlePage('tv', '', 1));
});

test('the directors tab lists each director once and finds actors too, but not the reverse', async () => {
  const directors = await fetchDirectorPage('', 0);
  expect(new Set(directors.map(({ tmdbId }) => tmdbId)).size).toBe(directors.length);
  const [actor] = await fetchActorPage('', 0);
  expect(await fetchDirectorPage(actor!.name, 0)).toContainEqual(actor);
  expect(await fetchActorPage(directors[0]!.name, 0)).toEqual([]);
});

test('similar people leave out the person and those already picked', async () => {
  const { tmdbId } = (await fetchActorPage('', 0))[0]!;
  const idsOf = async (picked: number[]) =>
    (await fetchSimilarPeople(tmdbId, new Set(picked))).map((person) => person.tmdbId);
  const [first, ...others] = await idsOf([]);
  expect([first, ...others]).not.toContain(tmdbId);
  expect((await idsOf([first!])).slice(0, others.length)).toEqual(others);
});
