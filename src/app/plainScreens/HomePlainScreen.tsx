import { useEffect } from 'react';

import { useAppReady } from '@/core/appReady';
import { useFocusLoad } from '@/core/useFocusLoad';
import { loadHomeTasteState } from '@/taste/homeTaste';
import { HomeTasteCard } from '@/taste/HomeTasteCard';

import { PlainScreen } from './PlainScreen';

/** Placeholder for Home; like Home, it dismisses the launch overlay. */
export function HomePlainScreen() {
  const { markHomeReady } = useAppReady();
  useEffect(markHomeReady, [markHomeReady]);
  const taste = useFocusLoad(loadHomeTasteState);
  return (
    <PlainScreen>
      <HomeTasteCard state={taste.data} />
    </PlainScreen>
  );
}
