import { useEffect } from 'react';
import { BackHandler } from 'react-native';

import { useEscape } from '@/platform/useEscape';

/** Has Escape and the phone's back button close a sheet that stands in a route of its own. */
export function useClosingKeys(onClose: () => void): void {
  useEscape(onClose);
  useEffect(() => {
    const subscription = BackHandler.addEventListener('hardwareBackPress', () => {
      onClose();
      return true;
    });
    return () => subscription.remove();
  }, [onClose]);
}
