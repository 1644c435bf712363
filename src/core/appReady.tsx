import { createContext, type PropsWithChildren, useContext, useMemo, useState } from 'react';

type AppReadyState = {
  homeReady: boolean;
  /** Home says that the launch overlay may go. */
  markHomeReady: () => void;
};

const AppReadyContext = createContext<AppReadyState>({ homeReady: false, markHomeReady: () => {} });

export function AppReadyProvider({ children }: PropsWithChildren) {
  const [homeReady, setHomeReady] = useState(false);
  const state = useMemo(
    () => ({ homeReady, markHomeReady: () => setHomeReady(true) }),
    [homeReady],
  );
  return <AppReadyContext.Provider value={state}>{children}</AppReadyContext.Provider>;
}

export function useAppReady(): AppReadyState {
  return useContext(AppReadyContext);
}
