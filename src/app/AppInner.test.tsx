import AsyncStorage from '@react-native-async-storage/async-storage';
import type { Session } from '@supabase/supabase-js';
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { useEffect } from 'react';
import { Text } from 'react-native';

import { AppReadyProvider, useAppReady } from '@/core/appReady';
import { SESSION_STORAGE_KEY } from '@/core/backend/storedSession';
import { supabase } from '@/core/backend/supabase';
import { getOnboardingStatus } from '@/onboarding/onboardingStatus';

import { AppInner } from './AppInner';

jest.mock('@/core/backend/supabase', () => ({
  supabase: { auth: { getSession: jest.fn(), onAuthStateChange: jest.fn() }, rpc: jest.fn() },
}));
jest.mock('@/onboarding/onboardingStatus', () => ({ getOnboardingStatus: jest.fn() }));
jest.mock('@/core/account/displayPreferences', () => ({
  getCategoryPreferences: async () => ({}),
}));
jest.mock('@/notifications/notifications', () => ({ initNotifications: jest.fn() }));
jest.mock('@/gamification/xp/awardWatcher', () => ({ watchAwards: () => ({ stop() {} }) }));
jest.mock('@/platform/windowBackground', () => ({ setWindowBackground: jest.fn() }));
jest.mock('./update/UpdateGate', () => ({ UpdateGate: () => null }));

function MockTree({ name, onPress }: { name: string; onPress?: () => void }) {
  return <Text onPress={onPress}>{name}</Text>;
}
function MockOverlay({ visible, onHidden }: { visible: boolean; onHidden: () => void }) {
  useEffect(() => {
    if (!visible) onHidden();
  });
  return <MockTree name="overlay" />;
}
function MockMain() {
  return <MockTree name="main" onPress={useAppReady().markHomeReady} />;
}
jest.mock('./navigators/AuthNavigator', () => ({ AuthNavigator: () => <MockTree name="auth" /> }));
jest.mock('./navigators/RootNavigator', () => ({ RootNavigator: () => <MockMain /> }));
jest.mock('./navigators/chunks/imports', () => ({
  OnboardingNavigator: ({ onDone }: { onDone: () => void }) => (
    <MockTree name="first run" onPress={onDone} />
  ),
}));
jest.mock('./launch/LaunchScreen', () => ({
  LaunchScreen: (props: Parameters<typeof MockOverlay>[0]) => <MockOverlay {...props} />,
}));

const auth = jest.mocked(supabase.auth);
let announce: (session: Session | null) => Promise<void>;
let answerStatus: Record<string, (done: boolean) => Promise<void>>;

const sessionOf = (id: string) => ({ user: { id, email: `${id}@vondrel.test` } }) as Session;
const shown = () =>
  ['auth', 'first run', 'main', 'overlay'].filter((name) => screen.queryByText(name));

async function start(session: Session | null) {
  auth.getSession.mockResolvedValue({ data: { session }, error: null } as never);
  auth.onAuthStateChange.mockImplementation((listener) => {
    announce = (next) => act(async () => void listener(next ? 'SIGNED_IN' : 'SIGNED_OUT', next));
    return { data: { subscription: { unsubscribe: jest.fn() } } } as never;
  });
  answerStatus = {};
  jest.mocked(getOnboardingStatus).mockImplementation(
    (userId) =>
      new Promise((resolve) => {
        answerStatus[userId!] = (done) => act(async () => resolve(done));
      }),
  );
  render(
    <AppReadyProvider>
      <AppInner />
    </AppReadyProvider>,
  );
  expect(shown()).toEqual(['overlay']);
  await act(async () => {});
}

test('a new member goes from sign-in through the first run into the app', async () => {
  await start(null);
  expect(shown()).toEqual(['auth']);
  await announce(sessionOf('ann'));
  expect(shown()).toEqual([]);
  await answerStatus.ann!(false);
  expect(shown()).toEqual(['first run']);
  fireEvent.press(screen.getByText('first run'));
  expect(shown()).toEqual(['main']);
  await announce(null);
  expect(shown()).toEqual(['auth']);
});

test('a member whose session cannot be renewed without a connection stays signed in', async () => {
  await AsyncStorage.setItem(SESSION_STORAGE_KEY, JSON.stringify(sessionOf('ann')));
  await start(null);
  await answerStatus.ann!(true);
  expect(shown()).toEqual(['main', 'overlay']);
  await AsyncStorage.clear();
});

test('the overlay stays until Home is ready', async () => {
  await start(sessionOf('ann'));
  expect(shown()).toEqual(['overlay']);
  await answerStatus.ann!(true);
  expect(shown()).toEqual(['main', 'overlay']);
  fireEvent.press(screen.getByText('main'));
  expect(shown()).toEqual(['main']);
});

test('a stale onboarding status of the previous member is ignored', async () => {
  await start(sessionOf('ann'));
  await announce(sessionOf('ben'));
  await answerStatus.ben!(false);
  await answerStatus.ann!(true);
  expect(shown()).toEqual(['first run']);
});
