import { createContext, type PropsWithChildren, useContext, useState } from 'react';

import { getLocalUserId } from '@/core/account/currentUser';
import { toggle } from '@/taste/wizard/selection';

import {
  completeOnboarding,
  type NotificationsSummary,
  type OnboardingFavorite,
  type OnboardingPerson,
  type OnboardingPreferences,
} from './onboardingStatus';

export const NO_CHOICES: OnboardingPreferences = {
  flow: null,
  genres: [],
  providers: [],
  favorites: [],
  people: [],
  notifications: null,
};

/** A film and a series may share an id. */
export const favoriteKey = ({ mediaType, id }: OnboardingFavorite) => `${mediaType}-${id}`;

function toggleBy<Entry>(list: Entry[], entry: Entry, keyOf: (entry: Entry) => unknown): Entry[] {
  const others = list.filter((other) => keyOf(other) !== keyOf(entry));
  return others.length < list.length ? others : [...list, entry];
}

type Change = (current: OnboardingPreferences) => Partial<OnboardingPreferences>;

function createActions(update: (change: Change) => void) {
  return {
    chooseFlow: (flow: 'import' | 'fresh') => update(() => ({ flow })),
    toggleGenre: (id: string) => update(({ genres }) => ({ genres: toggle(genres, id) })),
    toggleProvider: (id: string) =>
      update(({ providers }) => ({ providers: toggle(providers, id) })),
    toggleFavorite: (entry: OnboardingFavorite) =>
      update(({ favorites }) => ({ favorites: toggleBy(favorites, entry, favoriteKey) })),
    togglePerson: (entry: OnboardingPerson) =>
      update(({ people }) => ({ people: toggleBy(people, entry, ({ id }) => id) })),
    setNotificationsSummary: (notifications: NotificationsSummary | null) =>
      update(() => ({ notifications })),
  };
}

export type OnboardingSelections = Omit<OnboardingPreferences, 'notifications'> &
  ReturnType<typeof createActions> & {
    notificationsSummary: NotificationsSummary | null;
    /** Saves the choices and leaves the first run at once. */
    finishOnboarding: () => Promise<void>;
  };

const OnboardingContext = createContext<OnboardingSelections>({
  ...NO_CHOICES,
  ...createActions(() => {}),
  notificationsSummary: null,
  finishOnboarding: async () => {},
});

/** Keeps the choices of the first run in memory until its last step saves them. */
export function OnboardingProvider({
  onDone,
  children,
}: PropsWithChildren<{ onDone?: () => void }>) {
  const [choices, setChoices] = useState(NO_CHOICES);
  const [actions] = useState(() =>
    createActions((change) => setChoices((current) => ({ ...current, ...change(current) }))),
  );
  const { notifications: notificationsSummary, ...picks } = choices;

  async function finishOnboarding() {
    // Not awaited: the device keeps the choices until they are saved.
    void completeOnboarding(await getLocalUserId(), choices);
    onDone?.();
  }

  return (
    <OnboardingContext value={{ ...picks, ...actions, notificationsSummary, finishOnboarding }}>
      {children}
    </OnboardingContext>
  );
}

export function useOnboarding(): OnboardingSelections {
  return useContext(OnboardingContext);
}
