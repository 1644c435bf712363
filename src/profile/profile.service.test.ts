import { supabase } from '@/core/backend/supabase';
import { DAY_MS } from '@/core/values/calendarDay';
import { saveTitleFeedback } from '@/feedback/saveFeedback';
import { getActivityStats, getLibraryCounts, getWatchTimeStats } from '@/profile/hub/profileStats';
import { getMyVotes } from '@/profile/myLists/profileLists';
import { addToLibrary, signInApp } from '@backend/testing/appMember';
import { newMember, serviceClient } from '@backend/testing/client';
import {
  badRequest,
  holdResponses,
  interceptRequests,
  loseResponses,
} from '@backend/testing/requests';

import { addFeedbackReply, submitUserFeedback } from './feedback/feedback';
import {
  getMyProfile,
  type ProfileSaveDraft,
  saveMyProfile,
  updateBackdrop,
} from './profileRecord';

const PHOTO = 'data:image/jpeg;base64,/9j/2Q==';
const BLANK: ProfileSaveDraft = {
  displayName: '',
  username: '',
  bio: '',
  avatarUrl: null,
  localAvatarUri: null,
  removeAvatar: false,
  dateOfBirth: null,
  initialDateOfBirth: null,
  dateOfBirthUpdatedAt: null,
  showWatchTime: true,
  showFollowers: true,
  showFollowing: true,
  discoverable: true,
  socialLinks: [],
};

let userId: string;
const save = (form: Partial<ProfileSaveDraft>) => saveMyProfile(userId, { ...BLANK, ...form });
const freeName = () => `m_${userId.slice(0, 8)}`;

beforeEach(async () => {
  userId = await signInApp();
});

test('a save stores the normalised form and the photo, and locks the date of birth', async () => {
  const dateOfBirth = new Date(1990, 4, 17, 12);
  const username = ` @${freeName().toUpperCase()}`;
  const saved = await save({ username, bio: '  ', dateOfBirth, localAvatarUri: PHOTO });
  expect(saved).toMatchObject({ username: freeName(), bio: null, date_of_birth: '1990-05-17' });
  expect(saved.avatar_url).toMatch(new RegExp(`/${userId}/avatar-\\d+\\.jpg$`));
  expect((await fetch(saved.avatar_url!)).status).toBe(200);

  const loaded = {
    username,
    avatarUrl: saved.avatar_url,
    initialDateOfBirth: dateOfBirth,
    dateOfBirthUpdatedAt: saved.date_of_birth_updated_at,
  };
  await expect(save({ ...loaded, dateOfBirth: null })).rejects.toThrow(/again in 3[01] days/);
  expect(await save({ ...loaded, dateOfBirth, removeAvatar: true })).toEqual({
    ...saved,
    avatar_url: null,
  });
});

test('a save keeps what was changed after its form had been opened', async () => {
  const opened = await save({ username: freeName(), bio: 'Old' });
  const [early, late] = ['instagram', 'x'].map((type) => ({ type, url: `https://${type}.com/me` }));
  const elsewhere = {
    username: `${freeName()}_2`,
    avatar_url: '/new.jpg',
    discoverable: false,
    social_links: [early!],
  };
  await supabase.from('profiles').update(elsewhere).eq('id', userId).throwOnError();
  const form = { ...BLANK, username: opened.username, bio: 'New', socialLinks: [late!] };
  expect(await saveMyProfile(userId, form, opened)).toEqual({
    ...opened,
    ...elsewhere,
    bio: 'New',
    social_links: [late, early],
  });
});

test('a taken name, a refused upload or a missing image changes nothing', async () => {
  const other = await newMember();
  await other.client.from('profiles').update({ username: freeName() }).eq('id', other.id);
  const before = await getMyProfile(userId);

  await expect(save({ bio: 'New', username: freeName() })).rejects.toThrow('username is taken');
  const { publicUrl } = supabase.storage.from('avatars').getPublicUrl('gone.jpg').data;
  await expect(save({ bio: 'New', localAvatarUri: publicUrl })).rejects.toThrow('not be loaded');
  const restore = interceptRequests('POST', '/storage/', badRequest);
  await expect(save({ bio: 'New', localAvatarUri: PHOTO })).rejects.toThrow('refused');
  restore();
  expect(await getMyProfile(userId)).toEqual(before);

  // An update that matches no row is no success.
  await expect(saveMyProfile(other.id, { ...BLANK, username: freeName() })).rejects.toThrow(
    'not found',
  );
});

test('a save whose response was lost counts and can be repeated, with its new name and date of birth', async () => {
  const form = { username: freeName(), dateOfBirth: new Date(1990, 4, 17, 12) };
  const restore = loseResponses('PATCH', '/profiles');
  expect(await save(form).finally(restore)).toMatchObject({ username: freeName() });
  expect(await save(form)).toMatchObject({ username: freeName(), date_of_birth: '1990-05-17' });
});

test.each<[string, string, (feedbackId: string) => Promise<unknown>]>([
  ['a save', '/profiles', () => save({ bio: 'Mine' })],
  ['a photo', '/profiles', () => save({ localAvatarUri: PHOTO })],
  ['a cover', '/profiles', () => updateBackdrop(userId, { backdropPath: '/a.jpg', title: 'A' })],
  ['a note', '/user', () => submitUserFeedback({ category: 'bug', body: 'Mine' })],
  ['a reply', '/user', (feedbackId) => addFeedbackReply({ feedbackId, body: 'Mine' })],
])('%s in flight does not reach the account that signs in next', async (_name, path, write) => {
  const { id } = await submitUserFeedback({ category: 'bug', body: 'Hello' });
  // A new token makes the write ask for its user first.
  await supabase.auth.refreshSession();
  const send = globalThis.fetch;
  let next: Promise<string> | undefined;
  const spy = jest.spyOn(globalThis, 'fetch').mockImplementation(async (address, options) => {
    const response = await send(address, options);
    if (String(address).includes(path)) await (next ??= signInApp());
    return response;
  });
  await write(id).catch(() => {});
  spy.mockRestore();

  expect(await getMyProfile((await next)!)).toMatchObject({
    bio: null,
    avatar_url: null,
    backdrop_path: null,
  });
  expect((await supabase.from('user_feedback').select('id')).data).toEqual([]);
  const replies = serviceClient().from('user_feedback_replies').select('id');
  expect((await replies.eq('author_id', (await next)!)).data).toEqual([]);
});

test('the watch time that one account is reading does not serve the next', async () => {
  await addToLibrary(userId, { media_type: 'movie', status: 'completed', watched_count: 1 });
  const read = holdResponses('POST', '/get_my_watch_stats');
  const first = getWatchTimeStats();
  await read.arrival;
  await signInApp();
  const next = getWatchTimeStats();
  read.release();
  expect((await first).moviesWatched).toBe(1);
  expect((await next).moviesWatched).toBe(0);
});

test('figures whose response was lost are read again, not shown as 0', async () => {
  await addToLibrary(userId, { media_type: 'movie', status: 'completed', watched_count: 1 });
  const restore = loseResponses('POST', '/get_my_watch_stats', { later: 'succeed' });
  expect((await getWatchTimeStats().finally(restore)).moviesWatched).toBe(1);
});

test('the streak counts from the newest watches, across pages of the log', async () => {
  const now = new Date();
  const watches = [9, 2, 1, 0].flatMap((daysAgo) =>
    Array.from({ length: 600 }, (_, index) => ({
      user_id: userId,
      tmdb_id: 1,
      media_type: 'tv' as const,
      season: daysAgo + 1,
      episode: index + 1,
      watched_at: new Date(now.getTime() - daysAgo * DAY_MS).toISOString(),
    })),
  );
  await serviceClient().from('watch_log').insert(watches).setHeader('x-import', '1').throwOnError();
  expect((await getActivityStats(now)).streakDays).toBe(3);
});

test('votes merge scores and episode ratings, newest first, with their titles', async () => {
  const { tmdb_id } = await addToLibrary(userId, { title: 'Tidewater' });
  const title = { user_id: userId, tmdb_id, media_type: 'tv' as const };
  const rate = (episode_number: number, rating: number | null) =>
    supabase
      .from('episode_activity')
      .insert({ ...title, season_number: 1, episode_number, rating })
      .throwOnError();
  await rate(1, 7);
  await supabase
    .from('reviews')
    .insert({ ...title, score: 8, body: '' })
    .throwOnError();
  await rate(2, 9);
  await rate(3, null);

  expect(await getMyVotes(userId, { limit: 2 })).toMatchObject([
    { kind: 'episode', episode: 2, score: 9, title: 'Tidewater' },
    { kind: 'title', episode: null, score: 8, title: 'Tidewater' },
  ]);
  expect(await getMyVotes(userId, { limit: 2, offset: 2 })).toMatchObject([{ score: 7 }]);
});

test.each(['movie', 'tv'] as const)(
  'feedback on a whole %s is one title vote',
  async (mediaType) => {
    const { tmdb_id } = await addToLibrary(userId, { media_type: mediaType });
    await saveTitleFeedback({ tmdbId: tmdb_id, mediaType, rating: 8 });

    expect(await getMyVotes(userId)).toMatchObject([{ kind: 'title', score: 8 }]);
    expect(await getLibraryCounts(userId)).toMatchObject({ ratings: 1 });
  },
);
