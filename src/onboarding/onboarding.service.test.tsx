import AsyncStorage from '@react-native-async-storage/async-storage';
import { act, renderHook } from '@testing-library/react-native';

import { supabase } from '@/core/backend/supabase';
import { signInApp } from '@backend/testing/appMember';
import { eventually } from '@backend/testing/eventually';
import { badRequest, interceptRequests, lostConnection } from '@backend/testing/requests';
import { expectWarning } from '@backend/testing/warnings';

import { OnboardingProvider, useOnboarding } from './OnboardingProvider';
import { completeOnboarding, getOnboardingStatus } from './onboardingStatus';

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
    jest.spyOn(globalThis, 'fetch').mockImplementation(respond);
    await act(() => result.current.finishOnboarding());
    expect(onDone).toHaveBeenCalledTimes(1);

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

test('a first run left open ends after another, but keeps the answers of the taste wizard', async () => {
  const userId = await signInApp();
  const { result } = startFirstRun();
  const profile = () => supabase.from('profiles');
  const finish = async () => {
    await act(() => result.current.finishOnboarding());
    return (await profile().select().eq('id', userId).single().throwOnError()).data;
  };
  await completeOnboarding(userId);
  act(() => result.current.toggleGenre('comedy'));
  expect(await finish()).toMatchObject({ onboarding_preferences: { genres: ['comedy'] } });

  const onboarding_preferences = { flow: 'taste_wizard', genres: ['drama'] };
  await profile().update({ onboarding_preferences }).eq('id', userId).throwOnError();
  expect(await finish()).toMatchObject({ onboarding_preferences });
});

test('taps between two renders each count, and a film is not the series of the same id', () => {
  const { result } = startFirstRun();
  const film = { id: 7, mediaType: 'movie', title: 'Seven Bells', poster_path: '/a.jpg' } as const;
  const series = { ...film, mediaType: 'tv' } as const;
  act(() => [film, series, { ...film }].forEach(result.current.toggleFavorite));
  expect(result.current.favorites).toEqual([series]);
});
