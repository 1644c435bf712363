import { removeOverride, saveOverride } from '@/admin/episodeAirOverrides';
import { resolveReview } from '@/admin/videos/useVideoImport';
import { signUp } from '@/auth/SignupScreen';
import { requireLocalUserId } from '@/core/account/currentUser';
import { unwrap } from '@/core/backend/result';
import { supabase } from '@/core/backend/supabase';
import { randomId } from '@/core/values/randomId';
import { postComment, setLiked } from '@/episodes/comments/discussion';
import { fetchReviews, saveReview } from '@/episodes/reviews/titleReviews';
import { deleteReview, writeReview } from '@/feedback/ownReview';
import { setFeedbackPromptEnabled } from '@/feedback/promptFlags';
import { translate } from '@/i18n/i18n';
import { fetchPlaybackMap, pausePlayback, startPlayback, stopPlayback } from '@/playback/playback';
import {
  addVideoToPlaylist,
  createVideoPlaylist,
  deleteVideoPlaylist,
  getVideoPlaylistItems,
  getVideoPlaylists,
  removeVideoFromPlaylist,
} from '@/playlists/videoPlaylists';
import { submitUserFeedback } from '@/profile/feedback/feedback';
import { clearLibrary, clearWatchHistory } from '@/profile/hub/resets';
import { getGroupActivity } from '@/together/service/activity';
import { deleteGroup, getMyGroups } from '@/together/service/groups';
import { joinWithInvite } from '@/together/service/invites';
import { setItemProgress } from '@/together/service/itemProgress';
import {
  addGroupItem,
  addToUpNext,
  getGroupItems,
  markGroupItemCompleted,
  removeOwnSuggestion,
  setCurrentlyWatching,
} from '@/together/service/items';
import {
  approveMember,
  joinGroup,
  leaveGroup,
  removeGroupMember,
  requestJoinGroup,
} from '@/together/service/members';
import {
  addPollOption,
  castVote,
  choosePollWinner,
  clearVote,
  closePoll,
  createPoll,
  createTiebreakerPoll,
  extendPoll,
  getPollDetail,
} from '@/together/service/polls';
import {
  completeWatchNight,
  createWatchNight,
  getActiveWatchNight,
  setWatchNightRsvp,
  startWatchNight,
} from '@/together/service/watchNights';
import { groupCreator } from '@/together/setup/groupCreator';
import { addToLibrary, signInApp } from '@backend/testing/appMember';
import { newMember, PASSWORD, serviceClient } from '@backend/testing/client';
import { interceptRequests, loseResponses, lostConnection } from '@backend/testing/requests';
import { expectWarning } from '@backend/testing/warnings';

function played(result: { error?: string }) {
  if (result.error) throw new Error(result.error);
}

const sessionOf = async (rowId: string) => (await fetchPlaybackMap()).get(rowId)!.id;

type Write = [request: string, write: () => Promise<unknown>];

/** Each write must fail when it is not sent, and count when only its response is lost. */
async function expectAllConfirmed(writes: Write[]) {
  const outcomeOf = (write: Promise<unknown>) => write.then(() => 'done', String);
  for (const [request, write] of writes) {
    const [method = '', path = ''] = request.split(' ');
    const unsent = write().finally(interceptRequests(method, path, lostConnection));
    expect([request, await outcomeOf(unsent)]).not.toEqual([request, 'done']);
    const arrived = write().finally(loseResponses(method, path, { later: 'succeed' }));
    expect([request, await outcomeOf(arrived)]).toEqual([request, 'done']);
  }
}

test('what a member writes counts once although its response is lost', async () => {
  expectWarning('TypeError: Network request failed', '[episodeActivity] Network request failed');
  const credentials = { email: `${randomId()}@vondrel.test`, password: PASSWORD };
  await expectAllConfirmed([
    ['POST /signup', async () => expect(await signUp(credentials)).toBeNull()],
  ]);
  const userId = await requireLocalUserId();
  await serviceClient().from('profiles').update({ is_admin: true }).eq('id', userId);
  const { id: film, tmdb_id: tmdbId } = await addToLibrary(userId, { media_type: 'movie' });
  const title = { tmdbId, mediaType: 'movie', title: 'Fog', posterPath: null } as const;
  const review = { user_id: userId, tmdb_id: tmdbId, media_type: 'movie' } as const;
  const comment = { id: randomId(), body: 'Mine' };
  const playlist = { id: randomId(), title: 'Trailers' };
  const airTime = {
    ...{ tmdb_id: 987, season_number: 1, episode_number: 1 },
    ...{ air_date: '2030-01-01', airstamp: null, reason: 'Moved' },
  };
  const items = async () => unwrap(await getVideoPlaylistItems(playlist.id));
  const { data: video } = await serviceClient()
    .from('featured_videos_needs_review')
    .insert({ youtube_key: 'lostReview1', raw_title: 'Fog Trailer', youtube_url: '' })
    .select()
    .single()
    .throwOnError();

  await expectAllConfirmed([
    ['POST /reviews', () => writeReview({ ...review, score: 7 })],
    ['POST /reviews', () => saveReview(userId, title, { body: 'Good', score: 8 })],
    ['POST /comments', () => postComment(userId, { ...title, season: 1, episode: 1 }, comment)],
    ['POST /comment_likes', () => setLiked(userId, comment.id, true)],
    ['DELETE /comment_likes', () => setLiked(userId, comment.id, false)],
    ['POST /video_playlists', () => createVideoPlaylist(playlist).then(unwrap)],
    [
      'POST /video_playlist_items',
      () => addVideoToPlaylist(playlist.id, { youtubeKey: 'key' }).then(unwrap),
    ],
    ['POST /playback_sessions', () => startPlayback(film).then(played)],
    ['PATCH /playback_sessions', async () => played(await pausePlayback(await sessionOf(film)))],
    ['PATCH /playback_sessions', async () => played(await stopPlayback(await sessionOf(film)))],
    ['PATCH /profiles', () => setFeedbackPromptEnabled(false).then(unwrap)],
    ['POST /tmdb_episode_air_overrides', () => saveOverride(airTime)],
    ['DELETE /tmdb_episode_air_overrides', () => removeOverride(airTime)],
    ['POST /user_feedback', () => submitUserFeedback({ category: 'bug', body: 'Hello' })],
    [
      'POST /import-featured-video',
      () => resolveReview(video, { tmdb_id: 1368337, media_type: 'movie' }),
    ],
  ]);
  const { own } = await fetchReviews(title, userId);
  const [item, ...more] = await items();
  const { data: notes } = await supabase.from('user_feedback').select('id').eq('user_id', userId);
  expect([own?.score, more, notes]).toEqual([8, [], [expect.anything()]]);

  await expectAllConfirmed([
    ['DELETE /reviews', () => deleteReview(own!.id)],
    [
      'DELETE /video_playlist_items',
      () => removeVideoFromPlaylist(playlist.id, item!.id).then(unwrap),
    ],
    ['DELETE /video_playlists', () => deleteVideoPlaylist(playlist.id).then(unwrap)],
    ['POST /clear_watch_history', () => clearWatchHistory(translate)],
    ['POST /clear_library', () => clearLibrary(translate)],
  ]);
  expect(await getVideoPlaylists()).toMatchObject({ data: [] });
  expect((await supabase.from('watchlist').select('id')).data).toEqual([]);
});

test('what a member does in groups counts once although its response is lost', async () => {
  await signInApp();
  const friend = await newMember();
  const groupOfFriend = async (p_visibility: string) => {
    const created = friend.client.rpc('together_create_group', { p_name: 'Attic', p_visibility });
    return (await created.throwOnError()).data.id;
  };
  const requireApproval = (id: string) =>
    serviceClient()
      .from('groups')
      .update({ join_approval_required: true })
      .eq('id', id)
      .throwOnError();
  const [attic, open] = [await groupOfFriend('private'), await groupOfFriend('public')];
  const { data: invite } = await friend.client
    .rpc('together_create_invite', { p_group_id: attic })
    .throwOnError();
  const { invite_code: code } = invite as { invite_code: string };
  const create = groupCreator();
  const owls = { name: 'Night owls', mediaScope: 'both', visibility: 'public' };

  await expectAllConfirmed([
    ['POST together_join_with_invite', () => joinWithInvite(code)],
    ['POST together_leave_group', () => leaveGroup(attic)],
    ['POST together_join_group', () => joinGroup(open)],
    ['POST together_leave_group', () => leaveGroup(open)],
  ]);
  await requireApproval(open);
  await expectAllConfirmed([
    ['POST together_request_join', () => requestJoinGroup(open)],
    ['POST together_create_group', () => create(owls)],
  ]);
  const [group, ...others] = await getMyGroups();
  expect(others).toEqual([]);
  const { id } = group!;
  await requireApproval(id);
  await friend.client.rpc('together_request_join', { p_group_id: id }).throwOnError();

  const find = async (tmdbId: number) =>
    (await getGroupItems(id)).find((item) => item.tmdb_id === tmdbId)!.id;
  await expectAllConfirmed([
    ['POST together_approve_member', () => approveMember(id, friend.id)],
    ['POST /group_items', () => addGroupItem(id, { tmdbId: 1, title: 'Ferry' })],
    ['POST /group_items', () => addGroupItem(id, { tmdbId: 2, title: 'Reef' })],
    ['POST /group_items', () => addGroupItem(id, { tmdbId: 3, title: 'Pier' })],
  ]);
  const [ferry, reef, pier] = [await find(1), await find(2), await find(3)];
  await expectAllConfirmed([
    ['POST together_begin_currently_watching', () => setCurrentlyWatching(id, ferry)],
    ['POST /group_item_progress', () => setItemProgress(id, ferry, { watched: true })],
    ['PATCH /group_items', () => markGroupItemCompleted(id, ferry, 'currently_watching')],
    ['PATCH /group_items', () => addToUpNext(id, ferry, 'completed')],
  ]);

  const optionItemIds = [ferry, reef];
  const { id: poll } = await createPoll(id, { question: 'Next?', optionItemIds });
  const [first, second] = (await getPollDetail(poll)).options.map((option) => option.id);
  await expectAllConfirmed([
    ['POST together_add_poll_option', () => addPollOption(poll, pier)],
    ['POST together_cast_vote', () => castVote(poll, first!)],
    ['POST together_clear_vote', () => clearVote(poll)],
    ['POST together_close_poll', () => closePoll(poll)],
    ['POST together_extend_poll', () => extendPoll(poll)],
  ]);
  await castVote(poll, first!);
  const vote = { p_poll_id: poll, p_option_id: second! };
  await friend.client.rpc('together_cast_vote', vote).throwOnError();
  await closePoll(poll);
  await expectAllConfirmed([
    ['POST together_create_tiebreaker_poll', () => createTiebreakerPoll(poll)],
    ['POST together_choose_poll_winner', () => choosePollWinner(poll, first!)],
  ]);

  const scheduledAt = '2099-01-01T20:00:00.000Z';
  await expectAllConfirmed([
    [
      'POST together_create_watch_night',
      () => createWatchNight(id, { groupItemId: reef, scheduledAt }),
    ],
  ]);
  const { id: night } = (await getActiveWatchNight(id))!;
  await expectAllConfirmed([
    ['POST together_set_watch_night_rsvp', () => setWatchNightRsvp(night, 'in')],
    ['POST together_start_watch_night', () => startWatchNight(night)],
    ['POST together_complete_watch_night', () => completeWatchNight(night)],
    ['POST together_remove_member', () => removeGroupMember(id, friend.id, 'active')],
    ['DELETE /group_items', () => removeOwnSuggestion(id, pier)],
  ]);

  const log = (await getGroupActivity(id, { limit: 100 })).map((entry) => entry.activity_type);
  expect(log.reverse()).toEqual([
    'group_created',
    'join_requested',
    'member_joined',
    'item_added',
    'item_added',
    'item_added',
    'now_watching',
    'progress_watched',
    'poll_created',
    'poll_option_added',
    'poll_voted',
    'poll_closed',
    'poll_extended',
    'poll_voted',
    'poll_voted',
    'poll_tied',
    'poll_created',
    'poll_won',
    'watch_night_created',
    'watch_night_rsvp',
    'watch_night_started',
    'watch_night_completed',
    'member_removed',
  ]);
  await expectAllConfirmed([['POST together_delete_group', () => deleteGroup(id)]]);
});
