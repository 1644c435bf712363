import * as Linking from 'expo-linking';
import { useEffect, useState } from 'react';

import { copyTarget, navigationRef } from '@/core/navigation';

import type { AuthSession } from './useSession';
import { parseWidgetTarget, WIDGET_TARGET_ROUTES } from './widgetTarget';

const RETRY_MS = 200;
const MAX_RETRIES = 20;

/** Keeps the target of the last widget link until a member is signed in and navigation is ready. */
function createWidgetLinks() {
  let pending: string | undefined;
  let signedIn = false;

  function flush(attempt = 0): void {
    if (!pending || !signedIn) return;
    if (!navigationRef.isReady()) {
      if (attempt < MAX_RETRIES) setTimeout(() => flush(attempt + 1), RETRY_MS);
      return;
    }
    const route = WIDGET_TARGET_ROUTES[pending];
    pending = undefined;
    if (route) navigationRef.navigate('Main', copyTarget(route), { pop: true });
  }

  return {
    receive(url: string | null) {
      const target = parseWidgetTarget(url);
      if (!target) return;
      pending = target;
      flush();
    },
    setSession(session: AuthSession) {
      signedIn = Boolean(session);
      flush();
    },
  };
}

/** Opens what a home-screen widget's link names, as soon as a member is signed in. */
export function useWidgetLinks(session: AuthSession): void {
  const [links] = useState(createWidgetLinks);

  useEffect(() => {
    Linking.getInitialURL()
      .then(links.receive)
      .catch(() => {});
    const subscription = Linking.addEventListener('url', ({ url }) => links.receive(url));
    return () => subscription.remove();
  }, [links]);

  useEffect(() => {
    links.setSession(session);
    // Otherwise a retry that is still due after an unmount would navigate in the next root.
    return () => links.setSession(undefined);
  }, [links, session]);
}
