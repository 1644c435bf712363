import { useEffect } from 'react';
import { BackHandler } from 'react-native';

import { useEscape } from '@/platform/useEscape';

/** Closes a sheet that is its own route on Escape or the phone's back button. */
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
