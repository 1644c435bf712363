import AsyncStorage from '@react-native-async-storage/async-storage';
import { act, renderHook } from '@testing-library/react-native';

import { supabase } from '@/core/backend/supabase';
import { signInApp } from '@backend/testing/appMember';
import { eventually } from '@backend/testing/eventually';
import { badRequest, interceptRequests, lostConnection } from '@backend/testing/requests';
import { awaitWarnings, expectWarning } from '@backend/testing/warnings';

import { NO_CHOICES, OnboardingProvider, useOnboarding } from './OnboardingProvider';
import {
  completeOnboarding,
  getOnboardingStatus,
  type OnboardingPreferences,
} from './onboardingStatus';

afterEach(() => jest.restoreAllMocks());

function startFirstRun() {
  const onDone = jest.fn();
  const { result } = renderHook(useOnboarding, {
    wrapper: ({ children }) => <OnboardingProvider onDone={onDone}>{children}</OnboardingProvider>,
  });
  return { result, onDone };
}

test('a failed status check lets the member in once; a completion holds on every device', async () => {
  expectWarning('[onboarding] status check failed');
  const userId = await signInApp();
  const restore = interceptRequests('GET', '/profiles', badRequest);
  expect(await getOnboardingStatus(userId)).toBe(true);
  restore();
  expect(await getOnboardingStatus(userId)).toBe(false);

  await completeOnboarding(userId);
  await AsyncStorage.removeItem(`vondrel_onboarding_done_${userId}`);
  expect(await getOnboardingStatus(userId)).toBe(true);
});

test.each([badRequest, lostConnection])(
  'a failed save does not hold the member in the first run, and is made good at the next start (%#)',
  async (respond) => {
    expectWarning('[onboarding] failed to persist completion');
    const userId = await signInApp();
    const { result, onDone } = startFirstRun();
    act(() => result.current.toggleGenre('drama'));
    const send = globalThis.fetch;
    jest
      .spyOn(globalThis, 'fetch')
      .mockImplementation((address, options) =>
        /auth|PATCH/.test(`${options?.method} ${String(address)}`)
          ? respond()
          : send(address, options),
      );
    await act(() => result.current.finishOnboarding());
    expect(onDone).toHaveBeenCalledTimes(1);

    await awaitWarnings();
    jest.restoreAllMocks();
    expect(await getOnboardingStatus(userId)).toBe(true);
    await eventually(async () => {
      const { data } = await supabase.from('profiles').select().eq('id', userId).single();
      expect(data?.onboarding_preferences).toMatchObject({ genres: ['drama'] });
    });
  },
);

test('the completion outlasts a request that is lost once', async () => {
  const userId = await signInApp();
  const restore = interceptRequests('PATCH', '/profiles', () => {
    restore();
    return lostConnection();
  });
  await completeOnboarding(userId);
  await AsyncStorage.removeItem(`vondrel_onboarding_done_${userId}`);
  expect(await getOnboardingStatus(userId)).toBe(true);
});

test('a first run left open replaces only the answers that it gives again, and none of the taste wizard', async () => {
  const userId = await signInApp();
  const finish = async (choices: Partial<OnboardingPreferences>) => {
    await completeOnboarding(userId, { ...NO_CHOICES, ...choices });
    const { data } = await supabase.from('profiles').select().eq('id', userId).single();
    return data?.onboarding_preferences;
  };
  await finish({ flow: 'fresh', genres: ['drama'], providers: ['mubi'] });
  const both = { ...NO_CHOICES, flow: 'fresh', genres: ['comedy'], providers: ['mubi'] };
  expect(await finish({ genres: ['comedy'] })).toEqual(both);

  const onboarding_preferences = { flow: 'taste_wizard', genres: ['drama'] };
  const profile = supabase.from('profiles').update({ onboarding_preferences });
  await profile.eq('id', userId).throwOnError();
  expect(await finish({ genres: ['comedy'] })).toEqual(onboarding_preferences);
});

test('taps between two renders each count, and a film is not the series of the same id', () => {
  const { result } = startFirstRun();
  const film = { id: 7, mediaType: 'movie', title: 'Seven Bells', poster_path: '/a.jpg' } as const;
  const series = { ...film, mediaType: 'tv' } as const;
  act(() => [film, series, { ...film }].forEach(result.current.toggleFavorite));
  expect(result.current.favorites).toEqual([series]);
});
