import { supabase } from '@/core/backend/supabase';
import { signInApp } from '@backend/testing/appMember';
import { badRequest, interceptRequests } from '@backend/testing/requests';
import { expectWarning } from '@backend/testing/warnings';

import { clearEpisodeAirOverrideCache } from './airOverrides';
import { fetchVondrelScore } from './communityScore';
import { getCachedEpisodeStill, getEpisodeStill } from './episodeStills';
import { ensureMovieById, getMoviesByIds } from './movies';
import { getRatings } from './ratings';
import { fetchTitleSocialCounts } from './socialCounts';
import {
  getCachedDetails,
  getCachedTvRecord,
  getExternalIds,
  getSeasonEpisodes,
  getTvShowDetails,
  getTvShowRecord,
} from './tmdb';
import { tmdbList, tmdbTrending } from './tmdbLists';
import { getPopularPeople } from './tmdbPeople';
import type { TmdbSearchResult } from './tmdbRecords';
import { tmdbFetch } from './tmdbRequest';
import { hitName, searchTitles, searchTvOnly } from './tmdbSearch';
import { enrichEpisodesWithAirStamps } from './tvmaze';

beforeAll(signInApp);

/** Requests to the proxy so far, by their token. */
function proxyTokens(spy: jest.SpyInstance): string[] {
  return spy.mock.calls
    .filter(([address]) => String(address).endsWith('/tmdb-proxy'))
    .map(([, options]) => (options.headers as Record<string, string>).Authorization ?? '');
}

test('callers share a request, and only answers are kept', async () => {
  const [show] = await tmdbTrending('tv');
  expectWarning('[tmdb] proxy gateway responded 400');
  const restore = interceptRequests('POST', '/tmdb-proxy', badRequest);
  await expect(getSeasonEpisodes(show!.id, 1)).rejects.toThrow('TMDB proxy unreachable (400)');
  restore();

  const requests = jest.spyOn(globalThis, 'fetch');
  const [one, two] = await Promise.all([getTvShowDetails(show!.id), getTvShowDetails(show!.id)]);
  const three = await getTvShowDetails(show!.id);
  expect([two, three]).toEqual([one, one]);
  expect(getCachedDetails('tv', show!.id)).toEqual(one);
  expect(proxyTokens(requests)).toHaveLength(1);
  expect(await getSeasonEpisodes(show!.id, 1)).not.toHaveLength(0);
  requests.mockRestore();
});

test("without the admins' air dates a series opens, but gives no record to store", async () => {
  const [, show] = await tmdbTrending('tv');
  clearEpisodeAirOverrideCache();
  const restore = interceptRequests('GET', '/tmdb_episode_air_overrides', badRequest);
  await expect(getTvShowRecord(show!.id)).rejects.toMatchObject({ message: 'refused' });
  const marked = { id: show!.id, lacks_air_overrides: true };
  expect(await getTvShowDetails(show!.id)).toMatchObject(marked);
  expect(getCachedTvRecord(show!.id)).toBeNull();
  restore();
  expect(await getTvShowRecord(show!.id)).toMatchObject({ id: show!.id });
});

test('episodes get their air times once the ids of the series can be read', async () => {
  // One whose air times are known to the minute.
  const [show] = await searchTvOnly('Velvet Static');
  const episodes = await getSeasonEpisodes(show!.id, 1);
  expectWarning('[tmdb] proxy gateway responded 400');
  const restore = interceptRequests('POST', '/tmdb-proxy', badRequest);
  expect(await enrichEpisodesWithAirStamps(show!.id, episodes)).toEqual(episodes);
  restore();
  const stamped = await enrichEpisodesWithAirStamps(show!.id, episodes);
  expect(stamped.every(({ airstamp }) => !Number.isNaN(Date.parse(airstamp ?? '')))).toBe(true);
  // One that got the number of an older episode when TMDB merged seasons.
  const renumbered = { ...episodes[0]!, air_date: '2040-01-01' };
  expect(await enrichEpisodesWithAirStamps(show!.id, [renumbered])).toEqual([renumbered]);
});

test("a series' ids elsewhere come with its record", async () => {
  const [show] = await searchTvOnly('Velvet Static');
  await getTvShowRecord(show!.id);
  const requests = jest.spyOn(globalThis, 'fetch');
  const ids = { imdb_id: expect.stringMatching(/^tt/), tvdb_id: expect.any(Number) };
  expect(await getExternalIds(show!.id)).toEqual(ids);
  expect(requests).not.toHaveBeenCalled();
  requests.mockRestore();
});

test('the popular series are those that people look for, not what runs on every day', async () => {
  const names = (hits: TmdbSearchResult[]) => hits.map(hitName);
  const ofTmdb = await tmdbFetch<{ results: TmdbSearchResult[] }>('/tv/popular?page=1');
  const daily = names(ofTmdb.results).slice(0, 4);
  const popular = names(await tmdbList('tv', 'popular'));
  expect(popular).toHaveLength(20);
  expect(daily.filter((name) => popular.includes(name))).toEqual([]);
});

test('the popular people are known for something', async () => {
  const ofTmdb = await tmdbFetch<{ results: TmdbSearchResult[] }>('/person/popular?page=1');
  const [, , , ...known] = ofTmdb.results.map(({ id }) => id);
  expect((await getPopularPeople()).map(({ id }) => id)).toEqual(known);
});

test("a token ends with its session, so the next member's requests carry their own", async () => {
  const requests = jest.spyOn(globalThis, 'fetch');
  await tmdbTrending('movie', 'day', 2);
  await supabase.auth.signOut();
  await expect(tmdbTrending('movie', 'day', 3)).rejects.toThrow('requires a signed-in session');
  await signInApp();
  await tmdbTrending('movie', 'day', 3);
  const { data } = await supabase.auth.getSession();
  const [first, second] = proxyTokens(requests);
  expect(second).toBe(`Bearer ${data.session?.access_token}`);
  expect(first).not.toBe(second);
  requests.mockRestore();
});

test('a name is found as a Persian keyboard types its number', async () => {
  expect(await searchTitles('blade runner ۲۰۴۹')).toMatchObject([{ title: 'Blade Runner 2049' }]);
});

test('an image that could not be looked up is asked for again', async () => {
  const [show] = await searchTvOnly('The Cobalt Heir');
  expectWarning('[tmdb] proxy gateway responded 400');
  const restore = interceptRequests('POST', '/tmdb-proxy', badRequest);
  expect(await getEpisodeStill(show!.id, 1, 1)).toBeNull();
  restore();
  expect(await getEpisodeStill(show!.id, 1, 1)).toMatch(/^http/);
});

test('every source around a title answers', async () => {
  const [film] = await tmdbTrending('movie');
  const [show] = await searchTvOnly('Velvet Static');
  const { id } = film!;
  expect(await ensureMovieById(id)).toMatchObject({ tmdb_id: id, title: film!.title });
  expect([...(await getMoviesByIds([id, id, 0, null])).keys()]).toEqual([id]);
  expect(await getRatings({ tmdbId: id, mediaType: 'movie' })).toMatchObject({
    metacritic: expect.any(Number),
  });
  expect(await fetchTitleSocialCounts(id, 'movie')).toMatchObject({ lists: expect.any(Number) });
  expect(await fetchVondrelScore(id, 'movie')).toMatchObject({ voteCount: expect.any(Number) });

  const still = await getEpisodeStill(show!.id, 1, 1);
  expect(still).toMatch(/^http/);
  expect(getCachedEpisodeStill(show!.id, 1, 1)).toBe(still);
  expect(getCachedEpisodeStill(show!.id, 1, 2)).toBeUndefined();
});
