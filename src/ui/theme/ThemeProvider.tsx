import {
  createContext,
  type PropsWithChildren,
  useContext,
  useEffect,
  useMemo,
  useState,
} from 'react';

import { deviceStorage } from '@/core/deviceStorage';

import '@/platform/focusRing';

import { darkColors, lightColors, type ThemeMode, type ThemePalette } from './theme';

type ThemeState = {
  mode: ThemeMode;
  colors: ThemePalette;
  /** Switches to the other mode and stores it. */
  toggleTheme: () => void;
  /** Switches to the given mode and stores it. */
  setMode: (mode: ThemeMode) => void;
};

const STORAGE_KEY = 'tolvek_theme_mode';

const ThemeContext = createContext<ThemeState>({
  mode: 'dark',
  colors: darkColors,
  toggleTheme: () => {},
  setMode: () => {},
});

/** Renders its children only once the stored mode is read, so nothing flashes in the wrong colours. */
export function ThemeProvider({ children }: PropsWithChildren) {
  const [mode, setModeState] = useState<ThemeMode>('dark');
  const [ready, setReady] = useState(false);

  useEffect(() => {
    void deviceStorage
      .getItem(STORAGE_KEY)
      .catch(() => null)
      .then((stored) => {
        if (stored === 'light' || stored === 'dark') setModeState(stored);
        setReady(true);
      });
  }, []);

  // One record per mode: every screen re-renders when its identity changes.
  const state = useMemo(() => {
    const setMode = (next: ThemeMode) => {
      setModeState(next);
      void deviceStorage.setItem(STORAGE_KEY, next);
    };
    return {
      mode,
      colors: mode === 'dark' ? darkColors : lightColors,
      toggleTheme: () => setMode(mode === 'dark' ? 'light' : 'dark'),
      setMode,
    };
  }, [mode]);

  if (!ready) return null;
  return <ThemeContext.Provider value={state}>{children}</ThemeContext.Provider>;
}

/** Renders its children in the dark palette in both modes, such as over a photo. */
export function AlwaysDark({ when = true, children }: PropsWithChildren<{ when?: boolean }>) {
  const theme = useTheme();
  return (
    <ThemeContext.Provider value={when ? { ...theme, mode: 'dark', colors: darkColors } : theme}>
      {children}
    </ThemeContext.Provider>
  );
}

export function useTheme(): ThemeState {
  return useContext(ThemeContext);
}
