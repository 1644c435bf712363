/*
 * Runs the reward features against a backend with signed-in test members: the award watcher, the
 * gates that show toasts, level-ups and badges, and the evaluation with its queue on the device.
 * The helpers create activity, mount the gates and wait for the realtime channel, which must be
 * joined before a test relies on awards arriving through it. Single tests add their own
 * disturbance, such as rejected requests, lost responses, a shifted clock or a failing store.
 */
import AsyncStorage from '@react-native-async-storage/async-storage';
import {
  act,
  fireEvent,
  render,
  screen,
  waitFor,
  waitForElementToBeRemoved,
} from '@testing-library/react-native';

import { supabase } from '@/core/backend/supabase';
import { updateTypeSetting } from '@/core/notifications/notificationSettings';
import { requestBadgeEvaluation, requestXpFeedbackCheck } from '@/core/rewardSignals';
import { DAY_MS, HOUR_MS } from '@/core/values/calendarDay';
import { notifyQuickFeedbackClosed, notifyQuickFeedbackOpened } from '@/feedback/quick/openState';
import { setAppLocale } from '@/i18n/i18n';
import { ThemeProvider } from '@/ui/theme/ThemeProvider';
import { addToLibrary, signInApp } from '@backend/testing/appMember';
import { badRequest, interceptRequests, loseResponses } from '@backend/testing/requests';

import { BadgeEvaluationGate } from './badges/BadgeEvaluationGate';
import {
  evaluateAndUnlockBadges,
  evaluateBadgesAfterImport,
  unlockDueBadges,
} from './badges/badgeService';
import { peekBadgeRewardQueue } from './badges/rewardQueue';
import { watchAwards } from './xp/awardWatcher';
import { getAcknowledgedLevel } from './xp/levelAcknowledgement';
import { XpFeedbackGate } from './xp/XpFeedbackGate';

/**
 * Channels and backend round trips can take longer than the testing library's default wait of one
 * second.
 */
const SLOW = { timeout: 15_000 };
/**
 * Shared by all tests in this file, so that each logged film gets an id of its own.
 */
let films = 0;

/** 15 XP each, up to the day's cap of 100, where level 2 starts. */
async function watchFilms(userId: string, count: number) {
  const rows = Array.from({ length: count }, () => ({
    user_id: userId,
    tmdb_id: ++films,
    media_type: 'movie' as const,
  }));
  await supabase.from('watch_log').insert(rows).throwOnError();
}

/**
 * Looks at the channel added last. While there is none, the state is undefined, the expectation
 * fails and waitFor tries again.
 */
const channelIsOpen = () =>
  waitFor(() => expect(supabase.getChannels().at(-1)?.state).toBe('joined'), SLOW);

/**
 * Mounts both gates nested under one user id, so a rerender with another id switches the member
 * for both.
 */
function Gates({ userId }: { userId: string }) {
  return (
    <ThemeProvider>
      <BadgeEvaluationGate userId={userId}>
        <XpFeedbackGate userId={userId} />
      </BadgeEvaluationGate>
    </ThemeProvider>
  );
}

beforeAll(() => setAppLocale('en'));
afterAll(() => supabase.realtime.disconnect());

test('awards that come by channel and by poll are reported once, and the switches are obeyed', async () => {
  const userId = await signInApp();
  const listeners = { onAward: jest.fn(), onLevelUp: jest.fn() };
  const watcher = watchAwards(userId, listeners);
  await channelIsOpen();

  // Three films in all give 45 XP. The four that follow would make 105, which the cap cuts to 100,
  // exactly where level 2 starts.
  await watchFilms(userId, 2);
  // The two checks overlap each other and the channel, so the same award can arrive more than
  // once; the count of three shows that repeats are dropped.
  await Promise.all([watcher.check(), watcher.check()]);
  await watchFilms(userId, 1);
  await waitFor(() => expect(listeners.onAward).toHaveBeenCalledTimes(3), SLOW);

  // Turning off the in-app display silences onAward but not onLevelUp: the award count stays at 3
  // while the level-up is still reported.
  await updateTypeSetting('xp_activity', { in_app_enabled: false });
  await watchFilms(userId, 4);
  await watcher.check();
  watcher.stop();
  expect(listeners.onAward).toHaveBeenCalledTimes(3);
  expect(listeners.onLevelUp.mock.calls).toEqual([
    [{ level: 2, title: 'Passer-by', totalXp: 100 }],
  ]);
  expect(await getAcknowledgedLevel(userId)).toBe(2);
});

test('a phone with a slow clock does not report the awards from before the start again', async () => {
  const userId = await signInApp();
  await watchFilms(userId, 1);
  // The date is set back an hour, while the listed timers stay real so that requests and waits can
  // still finish.
  jest.useFakeTimers({
    now: Date.now() - HOUR_MS,
    doNotFake: ['nextTick', 'setImmediate', 'setTimeout', 'clearTimeout', 'queueMicrotask'],
  });
  const onAward = jest.fn();
  const watcher = watchAwards(userId, { onAward, onLevelUp: jest.fn() });
  await watcher.check();
  await watchFilms(userId, 1);
  await watcher.check();
  watcher.stop();
  jest.useRealTimers();
  // The one call belongs to the film logged after the first check; the earlier film must stay
  // unreported although its time lies ahead of the phone's clock.
  expect(onAward).toHaveBeenCalledTimes(1);
});

test("the previous user's level is no base for the next user's level-up", async () => {
  const first = await signInApp();
  const view = render(<Gates userId={first} />);
  await channelIsOpen();

  const second = await signInApp();
  await watchFilms(second, 7);
  // With this request rejected, the gate cannot learn the second member's level when it starts.
  // That member already has level 2 from seven films.
  const restore = interceptRequests('POST', 'get_my_xp_feedback', badRequest);
  view.rerender(<Gates userId={second} />);
  // The last channel may still be the first member's, so its topic is checked before its state.
  await waitFor(() => expect(supabase.getChannels().at(-1)?.topic).toContain(second), SLOW);
  await channelIsOpen();
  restore();
  await supabase
    .from('comments')
    .insert({ user_id: second, tmdb_id: 1, media_type: 'tv', body: 'Hm.' })
    .throwOnError();
  // The toast proves that feedback works again for this member. Only then does the missing
  // level-up text mean anything.
  await screen.findByText('+2 XP', {}, SLOW);
  expect(screen.queryByText('LEVEL UP')).toBeNull();
});

test('toasts, the level-up and badges wait for the prompt, and a failing store traps nobody', async () => {
  const userId = await signInApp();
  // Five films give 75 XP, still below level 2. Of the two logged later, the first brings 15 and
  // the second only the 10 left under the cap, hence the two toasts expected below.
  await watchFilms(userId, 5);
  await addToLibrary(userId);
  render(<Gates userId={userId} />);
  await channelIsOpen();

  // The prompt opens while the evaluation stores its result.
  const store = jest.mocked(AsyncStorage.setItem);
  const save = store.getMockImplementation()!;
  // Replaces a single call and then hands over to the saved implementation, so the entry is really
  // stored although the prompt opens in the middle of it.
  store.mockImplementationOnce((...entry) => {
    notifyQuickFeedbackOpened();
    return save(...entry);
  });
  requestBadgeEvaluation();
  await waitFor(async () => expect(await peekBadgeRewardQueue()).not.toBeNull(), SLOW);
  await watchFilms(userId, 2);
  requestXpFeedbackCheck();
  // Waiting for the queue and the acknowledged level first shows that both results exist, so the
  // empty screen checked next means they are held back, not merely late.
  await waitFor(async () => expect(await getAcknowledgedLevel(userId)).toBe(2), SLOW);
  expect(screen.queryByText(/XP|First Step/)).toBeNull();

  // One failed removal from the store must not keep the toasts, the level-up or the badge from
  // appearing and closing.
  jest.mocked(AsyncStorage.removeItem).mockRejectedValueOnce(new Error('The store is locked.'));
  act(notifyQuickFeedbackClosed);
  screen.getByText('+15 XP');
  await screen.findByText('Level 2');
  // One celebration at a time.
  await act(peekBadgeRewardQueue);
  expect(screen.queryByText('First Step')).toBeNull();
  fireEvent.press(screen.getByText('Continue'));
  await screen.findByText('First Step');
  fireEvent.press(screen.getByText('Done'));
  await waitForElementToBeRemoved(() => screen.queryByText('First Step'), SLOW);
  await screen.findByText('+10 XP', {}, SLOW);
});

// The insert ignores duplicates and returns only its own rows, so the new badge turns up in one of
// the two results. The other still marks it as earned, at index 1, where the catalogue has
// first_step.
test('of two overlapping evaluations only one unlocks a badge; both show it as earned', async () => {
  await addToLibrary(await signInApp());
  const results = await Promise.all([evaluateAndUnlockBadges(), evaluateAndUnlockBadges()]);
  expect(results.flatMap((result) => result.newlyUnlocked)).toMatchObject([{ id: 'first_step' }]);
  for (const { badgeStates } of results) expect(badgeStates[1]).toMatchObject({ earned: true });
});

test('a badge whose stored row lost its response is still celebrated', async () => {
  await addToLibrary(await signInApp());
  // The row reaches the table but the answer does not arrive, so the evaluation has to find the
  // row by reading the table again.
  const restore = loseResponses('POST', '/user_badges', { later: 'succeed' });
  const { newlyUnlocked } = await evaluateAndUnlockBadges();
  restore();
  expect(newlyUnlocked).toMatchObject([{ id: 'first_step' }]);
});

test('the evaluation after a tick finds seasons, pilots and the longest streak without the episode lists', async () => {
  const user_id = await signInApp();
  const unlock = async () => (await unlockDueBadges()).map(({ id }) => id);
  // Rejects the request for the full metrics throughout the test, so an evaluation that used it
  // would fail.
  const restore = interceptRequests('POST', 'get_my_badge_metrics', badRequest);
  const addSeries = (keys: string) => addToLibrary(user_id, { watched_episodes: keys.split(' ') });
  // None of these has a gapless season of three episodes. Two of them include the pilot, which
  // with the 47 below makes 49, one short of the target; the series added afterwards supplies both
  // the season and the fiftieth pilot.
  const withGaps = ['S1E1 s01e01 S1E2', 'S1E1 S1E2 S1E4', 'S1E0 S1E2 S1E3 S2E1 S1E10 pilot'];
  await Promise.all([...withGaps, ...Array<string>(47).fill('S1E1')].map(addSeries));
  expect(await unlock()).not.toContainEqual(expect.stringMatching(/season|pilot/));
  await addSeries('s01e01 S1E2 S001E003 S2E5');
  expect(await unlock()).toEqual(expect.arrayContaining(['season_finisher', 'pilot_addict']));

  // One film for each of the 365 days up to yesterday. Today has none, which must not break the
  // streak.
  const yearToYesterday = Array.from({ length: 365 }, (_, index) => ({
    user_id,
    tmdb_id: ++films,
    media_type: 'movie' as const,
    watched_at: new Date(Date.now() - (index + 1) * DAY_MS).toISOString(),
  }));
  await supabase.from('watch_log').insert(yearToYesterday).throwOnError();
  expect(await unlock().finally(restore)).toContain('streak_365');
});

test('a waiting celebration is not left to the next member', async () => {
  await addToLibrary(await signInApp());
  await evaluateBadgesAfterImport();
  expect(await peekBadgeRewardQueue()).toMatchObject({ newlyUnlocked: [{ source: 'import' }] });
  // Signing out changes the user, which clears the queue; the entry checked just before must be
  // gone.
  await supabase.auth.signOut();
  expect(await peekBadgeRewardQueue()).toBeNull();
});
