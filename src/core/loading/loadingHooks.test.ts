/*
 * Drives the loading and saving hooks through awkward orders of events and checks what a screen
 * would show after them. The requests are mostly promises that a test settles by call number, so a
 * late, failed or overtaken response can be placed exactly. Focus, app state, connectivity, time
 * and the signed-in user are driven from the tests as well. Call numbers follow the order in which
 * requests begin, so a step that starts another load shifts the numbers of the later ones. The
 * session user and the captured app state listener are module state, set up again before each
 * test.
 */
import { act, renderHook } from '@testing-library/react-native';
import { AppState, type AppStateStatus } from 'react-native';

import { reportSessionUser } from '@/core/account/userChange';
import { useAction } from '@/core/writing/useAction';
import { createFieldRecord, useFieldSave } from '@/core/writing/useFieldSave';
import { translate } from '@/i18n/i18n';
import * as connectivity from '@/platform/connectivity';
import { blur, refocus } from '@backend/testing/focusOnMount';
import { expectWarning } from '@backend/testing/warnings';

import { bumpEpoch } from './epochs';
import { useDebouncedSearch } from './useDebouncedSearch';
import { useFocusLoad } from './useFocusLoad';
import { useLoad } from './useLoad';
import { type Page, usePagedFocusLoad, usePagedLoad } from './usePagedLoad';

// The hooks get `useFocusEffect` from this replacement, and `blur` and `refocus` come from the
// same module, so a test can move the focus without a navigator.
jest.mock('@react-navigation/native', () => jest.requireActual('@backend/testing/focusOnMount'));
/**
 * Holds the listener registered last. With several focus hooks mounted, a call reaches just that
 * one.
 */
let setAppState: (state: AppStateStatus) => void;
/**
 * Counts on across tests and is not reset, so each sign-in reports an id that differs from the one
 * before it.
 */
let users = 0;
const signInAnother = () => act(() => reportSessionUser(`user-${++users}`));

/** A request whose calls the test settles by number, in any order. */
function manual<Data>() {
  // The promise executor runs synchronously, so a call has its place here as soon as the request
  // returns. The index is the call number: 0 is the first request.
  const calls: { resolve: (data: Data) => void; reject: (error: Error) => void }[] = [];
  const request = jest.fn(
    (..._args: unknown[]) =>
      new Promise<Data>((resolve, reject) => calls.push({ resolve, reject })),
  );
  return {
    request,
    // The async `act` also lets the promise callbacks and the renders they cause finish, so a test
    // can assert right after the await. Settling a call that has not begun throws, which exposes a
    // load that never started.
    resolve: (call: number, data: Data) => act(async () => calls[call]!.resolve(data)),
    // The message matters: it comes back in the `error` of a hook and in the warnings that the
    // tests expect.
    reject: (call: number) => act(async () => calls[call]!.reject(new Error('offline'))),
  };
}

beforeEach(() => {
  // Puts each test back to the same user, whoever the previous test signed in.
  reportSessionUser('first');
  jest.spyOn(AppState, 'addEventListener').mockImplementation((_, listener) => {
    setAppState = listener;
    // The hook calls `remove` in its cleanup, so the subscription needs one even though nothing is
    // registered.
    return { remove: () => {} };
  });
});
// Fake timers are turned on by single tests. Without this they would leak into the tests that
// follow.
afterEach(() => jest.useRealTimers());

describe('useLoad', () => {
  test("never shows another key's or another user's data", async () => {
    const { request, resolve } = manual<string>();
    const { result, rerender } = renderHook(
      (id: number) => useLoad(() => request(id), { key: id }),
      {
        initialProps: 1,
      },
    );
    rerender(2);
    // The answers arrive in reverse: key 2 first, then the overtaken key 1, which must not replace
    // 'two'.
    await resolve(1, 'two');
    await resolve(0, 'one');
    expect(result.current).toMatchObject({ data: 'two', isLoading: false });
    rerender(3);
    // The new function is configured in a layout effect, before the effect that starts the load.
    // Otherwise key 3 would be requested with the function of key 2.
    expect(request).toHaveBeenLastCalledWith(3);
    expect(result.current).toMatchObject({ data: undefined, isLoading: true });
    signInAnother();
    // Call 2 was begun for the previous user. Its answer must not appear, and the indicator must
    // have ended although no data came.
    await resolve(2, 'three');
    expect(result.current).toMatchObject({ data: undefined, isLoading: false });
  });

  test('data kept from the previous key is dropped with its user', async () => {
    const { request, resolve } = manual<string>();
    const { result, rerender } = renderHook(
      (key: number) => useLoad(request, { key, keepPrevious: true }),
      { initialProps: 1 },
    );
    await resolve(0, 'private');
    rerender(2);
    // The request for key 2 is still open here, so this value was handed over from the loader of
    // key 1. The user change has to clear such borrowed data too.
    expect(result.current.data).toBe('private');
    signInAnother();
    expect(result.current.data).toBeUndefined();
  });

  test('a failure ends the indicators and keeps the data; a retry clears it', async () => {
    expectWarning('[load] failed: offline');
    const { request, resolve, reject } = manual<string>();
    const { result } = renderHook(() => useLoad(request));
    await reject(0);
    expect(result.current).toMatchObject({ error: 'offline', isLoading: false });
    // `void` hides the promise from `act`, which therefore stays synchronous. The next assertion
    // sees the state while the request is still running.
    act(() => void result.current.reload());
    expect(result.current).toMatchObject({ error: null, isLoading: true });
    await resolve(1, 'rows');
    act(() => void result.current.refresh());
    // With rows on screen a refresh shows its own indicator, not the one of a first load.
    expect(result.current).toMatchObject({ isLoading: false, isRefreshing: true });
    await reject(2);
    expect(result.current).toMatchObject({ data: 'rows', error: 'offline', isRefreshing: false });
  });
});

describe('useFocusLoad', () => {
  const gate = { ttlMs: 60_000, domains: ['lists' as const] };

  test('loads only when stale: after a write, even one during the load, or the time to live', async () => {
    jest.useFakeTimers();
    const { request, resolve } = manual<string>();
    renderHook(() => useFocusLoad(request, { gate }));
    // The write falls between the start and the answer of call 0. That answer may lack the write,
    // so it is shown but does not count as fresh, and the next focus loads again.
    bumpEpoch('lists');
    await resolve(0, 'before the write');
    act(refocus);
    await resolve(1, 'after the write');
    // Nothing was written since call 1 began and no time has passed, so this focus adds no
    // request.
    act(refocus);
    expect(request).toHaveBeenCalledTimes(2);
    // Exactly the time to live is already enough to make the data stale. The third load then comes
    // through the app state listener instead of a focus.
    jest.advanceTimersByTime(60_000);
    act(() => setAppState('active'));
    expect(request).toHaveBeenCalledTimes(3);
  });

  test('a screen in sight loads once more at midnight, or when it is online again, but not a form', async () => {
    // Two minutes before midnight in local time, because the hook compares local days. Its clock
    // ticks once a minute.
    jest.useFakeTimers({ now: new Date(2026, 4, 1, 23, 58) });
    // The tick ignores a new day unless the app is active.
    AppState.currentState = 'active';
    const [list, form] = [manual<string>(), manual<string>()];
    renderHook(() => useFocusLoad(list.request));
    renderHook(() => useFocusLoad(form.request, { onForeground: false }));
    act(() => jest.advanceTimersByTime(60_000));
    // At 23:59 the day is still the same, so the first tick loads nothing.
    expect(list.request).toHaveBeenCalledTimes(1);
    const offline = jest.spyOn(connectivity, 'isKnownOffline').mockReturnValue(true);
    // Ticks at 00:00 and 00:01 see the new day but skip it while offline. They leave the
    // remembered day unchanged, so the reload stays due.
    act(() => jest.advanceTimersByTime(120_000));
    expect(list.request).toHaveBeenCalledTimes(1);
    offline.mockReturnValue(false);
    // The tick at 00:02 loads and remembers the new day. The nine ticks after it find the same
    // day, which makes two requests and not eleven.
    act(() => jest.advanceTimersByTime(600_000));
    expect(list.request).toHaveBeenCalledTimes(2);
    expect(form.request).toHaveBeenCalledTimes(1);
  });

  test('a burst of writes reloads a screen that follows them once, after its end', async () => {
    jest.useFakeTimers();
    const { request, resolve } = manual<string>();
    const { result } = renderHook(() => useFocusLoad(request, { gate, followsWrites: true }));
    const writeAndWait = (domain: 'lists' | 'follows', ms: number) =>
      act(() => {
        bumpEpoch(domain);
        jest.advanceTimersByTime(ms);
      });
    await resolve(0, 'before the writes');
    // The domain 'follows' is not in the gate, so this write sets no timer, however long the wait.
    writeAndWait('follows', 1000);
    // Each write restarts the pause of 300 ms. After 3 × 299 = 897 ms the timer has still not
    // fired.
    for (const ms of [299, 299, 299]) writeAndWait('lists', ms);
    expect(request).toHaveBeenCalledTimes(1);
    writeAndWait('lists', 300);
    await resolve(1, 'after the writes');
    expect(result.current.data).toBe('after the writes');
    writeAndWait('lists', 0);
    // Starts call 2 while the timer of the write above is pending. When that timer fires, it finds
    // a newer request than the one at the write and does nothing. A further load would have
    // overtaken call 2.
    act(() => void result.current.reload());
    writeAndWait('follows', 1000);
    await resolve(2, 'awaited by its action');
    expect(result.current.data).toBe('awaited by its action');
    writeAndWait('lists', 0);
    // The blur clears the pending timer and ends the subscription, so neither the write before it
    // nor the one after it loads.
    act(blur);
    writeAndWait('lists', 1000);
    expect(request).toHaveBeenCalledTimes(3);
  });

  test('a screen that follows writes waits while it shows a change that is still being saved', async () => {
    jest.useFakeTimers();
    const { request, resolve } = manual<string>();
    renderHook(() => useFocusLoad(request, { gate, followsWrites: true }));
    await resolve(0, 'before the writes');
    const save = manual<void>();
    // An optimistic step that returns no rollback still marks the change as shown, and that makes
    // the screen wait.
    const { result } = renderHook(() => useAction(save.request, { optimistic: () => {} }));
    act(() => void result.current.run());
    const writeAndWait = () =>
      act(() => {
        bumpEpoch('lists');
        jest.advanceTimersByTime(1000);
      });
    // The timer fires after 300, 600 and 900 ms, finds the save still running each time and sets
    // itself again.
    writeAndWait();
    expect(request).toHaveBeenCalledTimes(1);
    await save.resolve(0);
    writeAndWait();
    expect(request).toHaveBeenCalledTimes(2);
  });

  test('a part that fails keeps its value and is asked for again; without any part the load fails', async () => {
    const tag = '[test] failed:';
    // A failed part is logged under its own name. The failure of the whole load carries the tag
    // alone.
    expectWarning(`${tag} films offline`, `${tag} series offline`, `${tag} offline`);
    const [films, series] = [manual<number>(), manual<number>()];
    const { result } = renderHook(() =>
      useFocusLoad(
        ({ readParts }) => readParts({ films: films.request(), series: series.request() }),
        { gate, tag },
      ),
    );
    await films.reject(0);
    await series.resolve(0, 1);
    expect(result.current).toMatchObject({ data: { films: undefined, series: 1 }, error: null });
    // The time to live has not run out and nothing was written, yet the focus loads, because a
    // load with a failed part does not count as fresh.
    act(refocus);
    await films.resolve(1, 2);
    await series.reject(1);
    // `series` failed this time and keeps the 1 of the previous round, while `films` gets its
    // first value.
    expect(result.current).toMatchObject({ data: { films: 2, series: 1 }, error: null });
    act(refocus);
    await films.reject(2);
    await series.reject(2);
    expect(result.current).toMatchObject({ data: { films: 2, series: 1 }, error: 'offline' });
  });

  test('a blur drops the focus load but not a pull to refresh', async () => {
    const { request, resolve } = manual<string>();
    const { result } = renderHook(() => useFocusLoad(request, { gate }));
    act(blur);
    await resolve(0, 'late');
    // The dropped answer leaves the hook loading, not empty and finished, since the next focus
    // asks again.
    expect(result.current).toMatchObject({ data: undefined, isLoading: true });
    act(refocus);
    await resolve(1, 'first');
    act(() => void result.current.refresh());
    act(blur);
    // Makes the data stale, so that the refocus starts call 3 while the refresh, call 2, is still
    // open.
    bumpEpoch('lists');
    act(refocus);
    act(blur);
    // Call 3 took the place of the refresh and must survive the blur as the refresh would.
    // Otherwise the indicator would have no answer to end it. Call 2 is then older than the data
    // on screen and is ignored.
    await resolve(3, 'newest');
    await resolve(2, 'superseded');
    expect(result.current).toMatchObject({ data: 'newest', isRefreshing: false });
  });
});

describe('paged loads', () => {
  // For a page given as a plain array, fewer than two items means that it is the last.
  const options = { idOf: (item: string) => item, pageSize: 2 };

  test('pages by offset without duplicates or gaps, and retries a failed page', async () => {
    expectWarning('[load] failed: offline');
    const { request, resolve, reject } = manual<Page<string>>();
    const { result } = renderHook(() => usePagedLoad(({ offset }) => request(offset), options));
    const loadMore = () => act(() => void result.current.loadMore());
    // There is no first page yet, so this asks for nothing.
    loadMore();
    await resolve(0, ['a', 'b']);
    loadMore();
    // A second call while the page is loading shares the request: offset 2 appears once for this
    // pair and once more for the retry.
    loadMore();
    await reject(1);
    const loadMoreError = translate('common.requestFailed');
    expect(result.current).toMatchObject({ hasMore: true, error: null, loadMoreError });
    loadMore();
    // 'b' comes a second time, as when a row was inserted on the server between two pages. It must
    // not be listed twice.
    await resolve(2, ['b', 'c']);
    act(() => result.current.setItems((items) => items.slice(1)));
    loadMore();
    await resolve(3, ['d']);
    loadMore();
    // The last offset equals the four rows received, the repeated 'b' included, less the one
    // removed on screen: 4 - 1 = 3. Offset 4 would skip a row if the server lost that row too.
    expect(request.mock.calls.flat()).toEqual([0, 2, 2, 3]);
    expect(result.current).toMatchObject({ items: ['b', 'c', 'd'], hasMore: false });
  });

  test('pages by cursor and drops a page of the list before a refresh', async () => {
    const { request, resolve } = manual<Page<string>>();
    const { result } = renderHook(() =>
      usePagedFocusLoad(({ cursor }) => request(cursor), options),
    );
    await resolve(0, { items: ['a'], hasMore: true, cursor: 'after a' });
    act(() => void result.current.loadMore());
    act(() => void result.current.refresh());
    await resolve(2, { items: ['x'], hasMore: false });
    // This page continues the list before the refresh. Appending it would put 'b' after 'x' and
    // turn `hasMore` on again.
    await resolve(1, { items: ['b'], hasMore: true });
    expect(request.mock.calls.flat()).toEqual([undefined, 'after a', undefined]);
    expect(result.current).toMatchObject({ items: ['x'], hasMore: false, isLoadingMore: false });
  });

  test('a reload behind the content keeps the place in a long list, a pull to refresh does not', async () => {
    let stored = ['a', 'b', 'c', 'd', 'e', 'f', 'g'];
    const request = jest.fn(async (cursor = '') => {
      // The cursor is the last item read, and pages hold what sorts after it. '_' sorts before
      // 'a', so it can serve as a new first row.
      const items = stored.filter((item) => item > cursor).slice(0, 2);
      return { items, hasMore: items.length === 2, cursor: items.at(-1) };
    });
    const { result } = renderHook(() =>
      usePagedFocusLoad(({ cursor }) => request(cursor), options),
    );
    await act(async () => {});
    await act(() => result.current.loadMore());
    expect(result.current.items).toEqual(['a', 'b', 'c', 'd']);

    // One row is new at the top and 'b' is gone. The reload has to read ['_', 'a'] and then ['c',
    // 'd'] to show four rows again.
    stored = ['_', 'a', 'c', 'd', 'e', 'f', 'g'];
    await act(refocus);
    await act(async () => {});
    expect(result.current.items).toEqual(['_', 'a', 'c', 'd']);
    await act(() => result.current.loadMore());
    expect(result.current.items).toEqual(['_', 'a', 'c', 'd', 'e', 'f']);

    // A row that goes while the later pages are read was still in the first.
    request.mockImplementationOnce(async () => {
      // Queued before the response is returned, so the row goes before the code awaiting the first
      // page continues.
      queueMicrotask(() => {
        stored = stored.slice(1);
        result.current.setItems((items) => items.slice(1));
      });
      return { items: ['_', 'a'], hasMore: true, cursor: 'a' };
    });
    await act(() => result.current.reload());
    // '_' must not come back from the first page, which was read before it went. The pages after
    // it bring 'c' to 'f', and one more brings 'g', so six rows remain.
    expect(result.current.items).toEqual(['a', 'c', 'd', 'e', 'f', 'g']);
    await act(() => result.current.refresh());
    expect(result.current).toMatchObject({ items: ['a', 'c'], hasMore: true });
  });
});

test('a search waits for a pause, drops overtaken results and clears with the query', async () => {
  jest.useFakeTimers();
  const { request, resolve } = manual<string[]>();
  const { result, rerender } = renderHook(
    (query: string) =>
      useDebouncedSearch(query, (text) => request(text), { minLength: 2, initial: [] }),
    { initialProps: 'a' },
  );
  const pause = () => act(() => jest.advanceTimersByTime(300));
  // 'a' is below the minimum length of 2, so the pause passes without a search.
  pause();
  rerender('ab');
  // Typed before the pause for 'ab' is over, so 'ab' is never searched. The space is trimmed, and
  // the request gets 'abc'.
  rerender('abc ');
  pause();
  await resolve(0, ['abc']);
  rerender('abcd');
  // No request for 'abcd' has begun yet. Loading shows from the keystroke on, with the earlier
  // results kept.
  expect(result.current).toMatchObject({ data: ['abc'], isLoading: true });
  pause();
  // Call 1 is open at this point. Its answer must not fill a search that has been cleared.
  rerender('');
  await resolve(1, ['abcd']);
  expect(request.mock.calls.flat()).toEqual(['abc', 'abcd']);
  expect(result.current).toMatchObject({ data: [], isLoading: false, isActive: false });
});

describe('useAction', () => {
  function setUp() {
    const backend = manual<void>();
    const [rollback, onSuccess, onError] = [jest.fn(), jest.fn(), jest.fn()];
    const hook = renderHook(() =>
      useAction((id: string) => backend.request(id), {
        keyOf: (id) => id,
        // Returns the function that undoes the change, so its calls count the rollbacks.
        optimistic: () => rollback,
        onSuccess,
        onError,
      }),
    );
    // The runs share one `act`, so a repeated id arrives before any render could disable a button.
    const run = (...ids: string[]) =>
      act(() => ids.forEach((id) => void hook.result.current.run(id)));
    return { ...backend, ...hook, run, rollback, onSuccess, onError };
  }

  test('ignores a double tap, and rolls back a failure', async () => {
    expectWarning('[action] failed: offline');
    const { run, result, resolve, reject, rollback, onSuccess } = setUp();
    // The second 'a' sends nothing, so call 0 belongs to 'a' and call 1 to 'b'.
    run('a', 'a', 'b');
    expect(result.current.busyKeys).toEqual(['a', 'b']);
    await resolve(0);
    await reject(1);
    // The callback gets the response first, here undefined, and then the arguments of the run.
    expect(onSuccess.mock.calls).toEqual([[undefined, 'a']]);
    expect(rollback).toHaveBeenCalledTimes(1);
    expect(result.current).toMatchObject({ isBusy: false, error: 'offline' });
  });

  test('after unmounting only a failure is reported, and nothing to another user', async () => {
    expectWarning('[action] failed: offline');
    const { run, unmount, resolve, reject, onSuccess, onError } = setUp();
    run('a', 'b', 'c');
    unmount();
    await resolve(0);
    await reject(1);
    // Call 2 fails after the change of user, so its error belongs to nobody on screen and
    // `onError` stays at one call.
    signInAnother();
    await reject(2);
    expect(onSuccess).not.toHaveBeenCalled();
    expect(onError).toHaveBeenCalledTimes(1);
  });
});

describe('useFieldSave', () => {
  type Settings = { hour: number; sound: boolean };

  function setUp(options: Parameters<typeof useFieldSave>[2] = {}) {
    const [reads, saves] = [manual<Settings>(), manual<void>()];
    // The record is shared by the screens that one test opens, so saves still under way outlive
    // the screen that began them.
    const record = createFieldRecord<Settings>({ read: reads.request, save: saves.request });
    const open = () =>
      renderHook(() => {
        // Reading through the record, not the raw request, is what lets changes still being saved
        // show over an older answer.
        const settings = useLoad(record.read);
        return { data: settings.data, change: useFieldSave(record, settings, options) };
      });
    return { reads, saves, open };
  }

  test('a failed save restores the stored value of its own field, unless a later change holds it', async () => {
    expectWarning('[save] failed: offline');
    const { reads, saves, open } = setUp();
    const { result } = open();
    await reads.resolve(0, { hour: 1, sound: true });
    for (const patch of [{ hour: 2 }, { sound: false }, { hour: 3 }, { hour: 4 }, { hour: 5 }]) {
      // Lets the save start without awaiting its end, which the test decides later.
      await act(async () => void result.current.change(patch));
    }
    // A rejected save may still have reached the server, so the record reads again to find out.
    // Rejecting that read, the latest one, leaves the save counted as failed.
    const refuse = async (call: number) => {
      await saves.reject(call);
      await reads.reject(reads.request.mock.calls.length - 1);
    };
    await refuse(0);
    expect(result.current.data).toEqual({ hour: 5, sound: false });
    await saves.resolve(1);
    await saves.resolve(2);
    await refuse(3);
    await refuse(4);
    // Saves 3 and 4, the hours 4 and 5, failed, so the hour falls back to 3, the last one stored,
    // and not to the 1 first read. `sound` keeps its own saved value.
    expect(result.current.data).toEqual({ hour: 3, sound: false });

    await act(async () => void result.current.change({ hour: 6 }));
    await act(async () => void result.current.change({ hour: 7 }));
    signInAnother();
    await saves.resolve(5);
    // Saves go out one at a time: hour 6 is the sixth request, and hour 7 was still waiting. It
    // must not be sent once another user has signed in.
    expect(saves.request).toHaveBeenCalledTimes(6);
  });

  // The columns are the case, what the read after the failed save returns, the hour then shown and
  // the number of errors reported.
  test.each([
    ['arrived', { hour: 2, sound: true }, 2, 0],
    ['did not arrive', { hour: 1, sound: true }, 1, 1],
  ])('a save without a response that %s', async (_name, stored, shown, errors) => {
    if (errors) expectWarning('[save] failed: offline');
    const onError = jest.fn();
    const { reads, saves, open } = setUp({ onError });
    const { result } = open();
    await reads.resolve(0, { hour: 1, sound: true });
    await act(async () => void result.current.change({ hour: 2 }));
    await saves.reject(0);
    await reads.resolve(1, stored);
    expect(result.current.data?.hour).toBe(shown);
    expect(onError).toHaveBeenCalledTimes(errors);
  });

  test('a screen reopened during a slow save shows the new value, and a failure takes it back', async () => {
    expectWarning('[save] failed: offline');
    const { reads, saves, open } = setUp();
    const old = { hour: 1, sound: true };
    const first = open();
    await reads.resolve(0, old);
    await act(async () => void first.result.current.change({ sound: false }));
    await act(async () => void first.result.current.change({ hour: 2 }));
    first.unmount();

    const second = open();
    await reads.resolve(1, old);
    // The server still answers with the old values. Both changes, the one being sent and the one
    // waiting, are laid over them.
    expect(second.result.current.data).toEqual({ hour: 2, sound: false });
    // Begins before the first save ends, and is answered afterwards.
    const third = open();
    await saves.resolve(0);
    await reads.resolve(2, old);
    // Save 0 is done, but an answer to a read begun before its end may lack `sound: false`, so the
    // change still has to be applied.
    expect(third.result.current.data).toEqual({ hour: 2, sound: false });

    await saves.reject(1);
    // Call 3 is the read that follows the failed save. It confirms `sound: false` and shows that
    // hour 2 did not arrive.
    await reads.resolve(3, { hour: 1, sound: false });
    expect(second.result.current.data).toEqual({ hour: 1, sound: false });
    signInAnother();
    const other = open();
    await reads.resolve(4, old);
    // Nothing of the previous user's changes may be laid over the new user's values.
    expect(other.result.current.data).toEqual(old);
  });
});
