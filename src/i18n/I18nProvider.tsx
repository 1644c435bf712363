import { useEffect, useState, type ReactNode } from 'react';

import { AppDirection } from '@/platform/AppDirection';

import { ensureI18n, i18n } from './i18n';

/** Renders its children once the user's language is loaded. */
export function I18nProvider({ children }: { children: ReactNode }) {
  const [ready, setReady] = useState(i18n.isInitialized);

  useEffect(() => {
    void ensureI18n().then(() => setReady(true));
  }, []);

  if (!ready) return null;
  return <AppDirection>{children}</AppDirection>;
}
