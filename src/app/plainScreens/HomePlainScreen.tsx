import { useEffect } from 'react';

import { useAppReady } from '@/core/appReady';

import { PlainScreen } from './PlainScreen';

/** The first tab until Home stands here; like Home it lets the launch overlay go. */
export function HomePlainScreen() {
  const { markHomeReady } = useAppReady();
  useEffect(markHomeReady, [markHomeReady]);
  return <PlainScreen />;
}
