import { textEntry } from '@/importers/files/entries';

import { pickBestMatch } from './matching';
import { buildMovieList } from './movieImport';
import { episodeOf, findHistory } from './read/history';
import { categorizeFiles, hasTvTimeData } from './read/readExport';

const read = (files: Record<string, string>) =>
  categorizeFiles(Object.entries(files).map(([name, text]) => textEntry(name, text)));

const SHOWS = 'tv_show_name,nb_episodes_seen,is_followed\n';
const SEEN = 'tv_show_name,season_number,episode_number\n';

test('files are recognised by their columns, and CSV and JSON histories are united', async () => {
  const series = [
    {
      title: 'Lost',
      seasons: [{ number: 1, episodes: [{ number: 2, is_watched: true }, { number: 3 }] }],
    },
  ];
  const data = await read({
    'a.csv': `${SHOWS}Lost,1,1\nDropped,0,0`,
    'b.csv': `${SEEN}Lost,01,1\nLost,0,1`,
    'c.csv': 'name,is_public,objects\nMine,1,[map[type:movie id:5] map[type:series id:6]]',
    'd.csv': 'text,entity_type,type,movie_name\nGood,movie,comment,Heat\nx,movie,like,Heat',
    'e.json': JSON.stringify(series),
    'f.json': '[{"title":',
  });
  expect(data).toMatchObject({
    mainRows: [{ tv_show_name: 'Lost' }],
    mainFileName: 'a.csv',
    trackingParsedForLog: { parsed: [{ key: 'watch-episode-lost-1-2' }] },
    lists: [
      {
        name: 'Mine',
        isPublic: true,
        items: [
          { mediaType: 'movie', tvdbId: 5 },
          { mediaType: 'tv', tvdbId: 6 },
        ],
      },
    ],
    comments: [{ mediaType: 'movie', title: 'Heat', body: 'Good' }],
  });
  expect(data.historyMap.get('lost')?.episodes).toEqual(new Set(['S1E1', 'S1E2']));
  expect(hasTvTimeData(await read({ 'b.csv': `${SEEN}Lost,1,1` }))).toBe(false);
});

test('the one-file CSV counts a rewatch as a watch but not as another episode', async () => {
  const rows = [
    'episode,,Lost,,1,1',
    'episode,rewatch,Lost,,1,1',
    'episode,watch,Lost,,1,2',
    'movie,towatch,Heat,,,',
  ];
  const data = await read({
    'all.csv': ['media_type,type,title,watched_at,season,episode', ...rows].join('\n'),
  });
  expect(data).toMatchObject({
    mainRows: [{ nb_episodes_seen: '3' }],
    movieRows: [{ type: 'towatch' }],
  });
  expect(data.historyMap.get('lost')?.episodes.size).toBe(2);
});

describe('what browser extensions save', () => {
  const seenAt = '2024-09-13 10:50:29';
  const json = {
    'tvtime-series.json': JSON.stringify([
      {
        title: 'Lost',
        id: { tvdb: 5 },
        status: 'stopped',
        created_at: '2018-12-18T12:39:15Z',
        seasons: [
          { number: 0, is_specials: true, episodes: [{ number: 1, is_watched: true }] },
          {
            number: 1,
            episodes: [
              { number: 2, is_watched: true, watched_at: seenAt },
              { number: 3, is_watched: false, watched_at: null },
              { number: 4, is_watched: true, watched_at: null },
            ],
          },
        ],
      },
      { title: 'Silo', id: { tvdb: 6 }, status: 'not_started_yet', seasons: [] },
      { title: 'Dropped', id: { tvdb: 7 }, status: 'stopped', seasons: [] },
    ]),
    'tvtime-movies.json': JSON.stringify([
      { title: 'Heat', year: 1995, is_watched: true, watched_at: seenAt },
      { title: 'Dune', year: 2021, is_watched: false, created_at: seenAt },
    ]),
  };
  const csv = {
    'tvtime-series-episodes.csv': [
      'series_tvdb_id,series_uuid,title,season,episode,tvdb_id,is_watched,watched_at,special',
      '5,a,Lost,0,1,20,true,,true',
      `5,a,Lost,1,2,21,true,${seenAt},false`,
      '5,a,Lost,1,3,22,false,,false',
      '5,a,Lost,1,4,23,true,,false',
    ].join('\r\n'),
    'tvtime-series.csv': [
      'uuid,tvdb_id,imdb_id,title,status,created_at',
      'a,5,,Lost,stopped,2018-12-18T12:39:15Z',
      'b,6,,Silo,not_started_yet,',
      'c,7,,Dropped,stopped,',
    ].join('\r\n'),
    'tvtime-movies.csv': [
      'uuid,tvdb_id,title,year,created_at,watched_at,is_watched',
      `d,11,Heat,1995,,${seenAt},true`,
      `e,12,Dune,2021,${seenAt},,false`,
    ].join('\r\n'),
  };

  test('is the same as JSON, as CSV and as both', async () => {
    const fromJson = await read(json);
    expect(fromJson).toMatchObject({
      mainRows: [
        { tv_show_name: 'Lost', nb_episodes_seen: '2', is_followed: '0' },
        { tv_show_name: 'Silo', nb_episodes_seen: '0', is_followed: '1' },
      ],
      movieRows: [
        { movie_name: 'Heat', type: 'watch' },
        { movie_name: 'Dune', type: 'towatch' },
      ],
      trackingParsedForLog: {
        parsed: [{ created_at: seenAt }, { created_at: '2018-12-18 12:39:15Z' }],
      },
    });
    expect(await read({ ...csv, ...json })).toEqual(fromJson);
    expect(await read(csv)).toEqual({ ...fromJson, mainFileName: null });
  });

  test('can be one CSV file, with one for each list', async () => {
    const data = await read({
      'activity_history.csv': [
        'tvdb_id,type,title,season,episode,is_special,is_watched,watched_at,status',
        `11,movie,Heat,,,false,true,${seenAt},`,
        `21,episode,Lost,1,2,false,true,${seenAt},continuing`,
        '5,show,Lost,,,,,,stopped',
        '6,show,Silo,,,,,,not_started_yet',
      ].join('\n'),
      'list_Mine.csv': 'tvdb_id,type,title,is_watched,status\n8,show,Unseen,,\n11,movie,Heat,,',
    });
    expect(data).toMatchObject({
      mainRows: [
        { tv_show_name: 'Lost', nb_episodes_seen: '1', is_followed: '0' },
        { tv_show_name: 'Silo' },
      ],
      movieRows: [{ movie_name: 'Heat' }],
      lists: [{ name: 'Mine', items: [{ tvdbId: 8 }, { mediaType: 'movie', title: 'Heat' }] }],
    });
    expect(data.historyMap.get('lost')?.tvdbId).toBe(5);
  });
});

test.each([
  ['s_no,ep_no', '1,2'],
  ['episode_season_number,episode_number', '1,2'],
  ['season_number,episode_number', '1,2'],
  ['season_number,episode_number,s_no,ep_no', ',,1,2'],
  ['season_number,episode_number,s_no,ep_no', '0,0,1,2'],
])('an episode and its date are found under %s', async (columns, values) => {
  const { historyMap, trackingParsedForLog } = await read({
    'tracking-prod-records-v2.csv': `key,created_at,series_name,${columns}\nwatch-episode-a,2024-11-02 11:53:58,Lost,${values}`,
    'tracking-prod-records.csv': 'key,created_at,series_name\nfollow-a,2024-11-02 11:53:58,',
  });
  expect(historyMap.get('lost')?.episodes).toEqual(new Set(['S1E2']));
  expect(trackingParsedForLog?.parsed.map(episodeOf)).toEqual([{ season: 1, episode: 2 }]);
});

test('titles that a list has only by their ids are named by the rest of the export', async () => {
  const heat = '978899c4-4571-4568-b922-0bd2874c4c1a';
  const other = '4a1d3f0e-0c55-4c1b-8a53-5f1f2d9f6b7e';
  const { lists } = await read({
    'lists-prod-lists.csv': `name,objects\nMine,[map[created_at:2021-03-04 10:00:00 id:5 type:movie uuid:${heat}] map[uuid:${other} type:movie id:6] map[id:5 type:series]]`,
    'tracking-prod-records.csv': `key,type,entity_type,movie_name,release_date
watch-${heat}-0,watch,movie,Heat,1995-12-15 00:00:00
towatch-${heat},towatch,movie,Heat,0001-01-01 00:00:00`,
    'followed_tv_show.csv': 'tv_show_id,tv_show_name,archived\n5,Lost,0',
  });
  expect(lists[0]?.items.map(({ title }) => title)).toEqual(['Heat (1995)', null, 'lost']);
});

test('a show never gets the history of another show of the same name', async () => {
  const { historyMap } = await read({
    'seen.csv': `${SEEN}Office,1,1\nOffice (US),2,2\nOffice,1,2\nWho (2005),3,3`,
  });
  const keysOf = (name: string, listed: string[] = []) => [
    ...(findHistory(historyMap, name, new Set(listed))?.episodes ?? []),
  ];
  expect(keysOf('Office')).toEqual(['S1E1', 'S1E2']);
  expect(keysOf('Office (US)')).toEqual(['S2E2']);
  expect(keysOf('Who')).toEqual(['S3E3']);
  expect(keysOf('Who', ['who', 'who (2005)'])).toEqual([]);
  expect(keysOf('Who (1963)')).toEqual([]);
});

test('rows of one film are joined, and a remake stays a film of its own', () => {
  const row = (type: string, year: string) => ({
    movie_name: 'Dune',
    type,
    created_at: type,
    release_date: `${year}-01-01 00:00:00`,
  });
  expect(
    buildMovieList([row('towatch', '0001'), row('watch', '1984'), row('towatch', '2021')]),
  ).toEqual([
    { name: 'Dune', year: '1984', watched: true, watchedAt: 'watch' },
    { name: 'Dune', year: '2021', watched: false, watchedAt: null },
  ]);
});

test.each([
  ['Law & Order', null, ['Law and Order: UK', 'Law and Order'], 1],
  ['office', null, ['The Office'], undefined],
  ['office', '2005', ['The Office'], 0],
  ['lost', null, ['Lostprophets', 'Lost Girl'], 1],
  ['باغ', null, ['باغ'], undefined],
])('the best hit for %s (%s)', (name, year, names, id) => {
  const hits = names.map((title, index) => ({
    id: index,
    name: title,
    first_air_date: '2005-03-24',
  }));
  expect(pickBestMatch(hits as never, { name, year })?.id).toBe(id);
});
