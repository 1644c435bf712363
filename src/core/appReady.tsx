import { createContext, type PropsWithChildren, useContext, useMemo, useState } from 'react';

type AppReadyState = {
  homeReady: boolean;
  /** Called by Home when the launch overlay can be hidden. */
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
