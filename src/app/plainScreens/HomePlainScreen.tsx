import { useEffect } from 'react';

import { useAppReady } from '@/core/appReady';

import { PlainScreen } from './PlainScreen';

/** Placeholder for Home; like Home, it dismisses the launch overlay. */
export function HomePlainScreen() {
  const { markHomeReady } = useAppReady();
  useEffect(markHomeReady, [markHomeReady]);
  return <PlainScreen />;
}
